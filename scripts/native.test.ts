import { execFileSync } from 'node:child_process'
import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, it } from 'vitest'
import { adapt } from './native'

const folder = mkdtempSync(join(tmpdir(), 'shell-'))
afterAll(() => rmSync(folder, { recursive: true }))

it.each([
  ['android', 'android-template'],
  ['ios', 'ios-spm-template'],
] as const)('a new %s project is what the app expects, and the next update leaves it as it is', (shell, template) => {
  const project = mkdtempSync(join(folder, shell))
  execFileSync('tar', ['-xzf', `node_modules/@capacitor/cli/assets/${template}.tar.gz`, '-C', project])
  const content = () =>
    readdirSync(project, { recursive: true, withFileTypes: true })
      .filter((entry) => entry.isFile())
      .map(({ parentPath, name }) => readFileSync(join(parentPath, name), 'latin1'))

  adapt(shell, project, true) // which throws where Capacitor's template has changed
  const first = content()
  adapt(shell, project, false)
  expect(content()).toEqual(first)
})
