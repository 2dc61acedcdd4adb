import { resolve } from 'node:path'
import { isFileServingAllowed, normalizePath, resolveConfig } from 'vite'
import { expect, it } from 'vitest'

it('gives out the sources, and no key that lies beside them', async () => {
  const config = await resolveConfig({ mode: 'development', logLevel: 'silent' }, 'serve')
  const files = ['src/main.ts', 'android/app/release.jks', 'ios/App/push.p8', '.env.production']
  expect(files.filter((file) => isFileServingAllowed(config, `/@fs/${normalizePath(resolve(file))}`))).toEqual([
    'src/main.ts',
  ])
})
