import { afterEach, expect, it, vi } from 'vitest'

afterEach(() => vi.unstubAllEnvs())

it.each([
  ['production', 'production'],
  ['development', 'development'],
  ['test', 'development'],
  ['xDevelopment05', 'development'],
])('the build of %s counts as %s', async (mode, environment) => {
  vi.stubEnv('MODE', mode)
  vi.resetModules()
  const { envConfig } = await import('./envConfig')
  expect([envConfig.environment, envConfig.assetsPath]).toEqual([environment, '/static'])
})
