import { execFileSync } from 'node:child_process'
import { existsSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { runInNewContext } from 'node:vm'
import { afterAll, expect, it } from 'vitest'
import config from '../capacitor.config'
import { adapt } from './native'

const folder = mkdtempSync(join(tmpdir(), 'shell-'))
afterAll(() => rmSync(folder, { recursive: true }))

/** Changes the project as Xcode does when it saves: objects are sorted by kind, and lists by their keys. */
function saveByXcode(project: string): void {
  const change = (file: string, edit: (text: string) => string) =>
    writeFileSync(join(project, file), edit(readFileSync(join(project, file), 'utf8')))
  change('App/App.xcodeproj/project.pbxproj', (text) =>
    text.replace(/(?<=\/\* Begin (?:PBXBuildFile|PBXFileReference) section \*\/\n)[\s\S]*?(?=\/\* End)/g, (objects) =>
      (objects.match(/.*\n/g) ?? []).sort().join(''),
    ),
  )
  change('App/App/Info.plist', (text) =>
    text.replace('\n<dict>\n', '\n<dict>\n\t<key>BGTaskSchedulerPermittedIdentifiers</key>\n\t<array/>\n'),
  )
}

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

  adapt(shell, project, true) // throws if Capacitor's template has changed
  if (shell === 'ios') saveByXcode(project)
  const first = content()
  adapt(shell, project, false)
  expect(content()).toEqual(first)
})

it("Xcode finds every folder that an iPhone's plug-ins name", () => {
  const folders = (config.ios?.includePlugins ?? [])
    .map((plugin) => `node_modules/${plugin}`)
    .filter((plugin) => existsSync(`${plugin}/Package.swift`))
    .flatMap((plugin) =>
      [...readFileSync(`${plugin}/Package.swift`, 'utf8').matchAll(/path: "(.+?)"/g)].map(
        ([, path]) => `${plugin}/${path}`,
      ),
    )
  expect(folders.filter((folder) => !existsSync(folder))).toEqual([])
})

it.each([
  ['old', 'is led from the app to the advice', 'index.html', {}, ['SplashScreen.hide', 'outdated.html']],
  ['old', 'stays at the advice', 'public/outdated.html', {}, []],
  ['new', 'stays in the app', 'index.html', {}, []],
  ['new', 'is led from the advice to the app', 'public/outdated.html', {}, ['index.html']],
  ['new', 'is not led there twice', 'public/outdated.html', { isSentOn: 'true' }, []],
])('a web view that is %s %s', (age, _, file, sessionStorage, expected) => {
  const done: string[] = []
  const page = {
    CSS: { supports: () => age === 'new' },
    Capacitor: { nativePromise: (plugin: string, method: string) => done.push(`${plugin}.${method}`) },
    location: { replace: (address: string) => done.push(address) },
    sessionStorage,
    localStorage: {},
  }
  const [, script = ''] = /<script>(.*?)<\/script>/s.exec(readFileSync(file, 'utf8')) ?? []
  runInNewContext(script, { ...page, window: page })
  expect(done).toEqual(expected)
})
