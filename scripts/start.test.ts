import { resolve } from 'node:path'
import { isFileLoadingAllowed, normalizePath, resolveConfig } from 'vite'
import { expect, it } from 'vitest'

it('gives out the sources, and no key that lies beside them', async () => {
  const config = await resolveConfig({ mode: 'development', logLevel: 'silent' }, 'serve')
  const files = ['src/main.ts', 'android/app/release.jks', 'ios/App/push.p8', '.env.production']
  expect(files.filter((file) => isFileLoadingAllowed(config, normalizePath(resolve(file))))).toEqual(['src/main.ts'])
})
