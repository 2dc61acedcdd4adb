/*
 * Checks which files the development server hands out, and which versions of Node.js `run.js`
 * turns away before it does anything else.
 */
import { spawnSync } from 'node:child_process'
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

it.each(['20.18.3', '21.7.3', '22.12.0'])('refuses Node.js %s in one sentence and installs nothing', (version) => {
  // This module is loaded before `run.js` and replaces `process.versions`, so the Node.js that
  // runs the tests passes for an older one.
  const pretends = `data:text/javascript,Object.defineProperty(process, 'versions', { value: { node: '${version}' } })`
  const { status, stdout, stderr } = spawnSync(process.execPath, ['--import', pretends, 'scripts/run.js', 'start'])
  // The empty standard output matters: "Installing packages …" would appear there if the check
  // came too late.
  expect([status, String(stdout), String(stderr)]).toEqual([
    1,
    '',
    `The app needs Node.js 22.13 or newer, or 20.19 and later versions of 20; this is ${version}.\n`,
  ])
})
