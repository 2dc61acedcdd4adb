import { execFileSync, spawnSync } from 'node:child_process'
import { existsSync, mkdirSync, mkdtempSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { dirname, join, resolve } from 'node:path'
import { brotliDecompressSync } from 'node:zlib'
import { installFromDebian, onPath } from './chromium'

const folder = resolve('node_modules/.cache/chromium-106')

/** About as old as the oldest web view in which the app works. */
export const oldChromium = join(folder, 'chromium')

export const hasOldChromium = (): boolean => spawnSync(oldChromium, ['--no-sandbox', '--version']).status === 0
export const hasWebKit = (): boolean => !!onPath('WebKitWebDriver') && !!onPath('Xvfb')

/** Installs the other browsers in which the tests run. Gives the names of those that this machine cannot have. */
export function installEngines(): string[] {
  if (!existsSync(oldChromium) && process.platform === 'linux' && process.arch === 'x64') fetchOldChromium()
  if (!hasWebKit()) installFromDebian('WebKit', 'webkit2gtk-driver', 'xvfb')
  return [
    ...(hasOldChromium() ? [] : ['Chromium 106 (a package for Linux on x64)']),
    ...(hasWebKit() ? [] : ["WebKit (Debian's packages webkit2gtk-driver and xvfb)"]),
  ]
}

/** It is not in package.json, since only tests need it and it has 50 MB. */
function fetchOldChromium(): void {
  console.log('Fetching Chromium 106 …')
  mkdirSync(dirname(folder), { recursive: true })
  const unfinished = mkdtempSync(`${folder}-`)
  const browser = join(unfinished, 'browser')
  const run = (program: string, args: string[], input?: Buffer) =>
    execFileSync(program, args, { cwd: unfinished, input, encoding: 'utf8' }).trim()
  const unpacked = (name: string) => brotliDecompressSync(readFileSync(join(unfinished, 'package/bin', name)))
  try {
    run('tar', ['-xzf', run('npm', ['pack', '--silent', '@sparticuz/chromium@106.0.2'])])
    mkdirSync(browser)
    writeFileSync(join(browser, 'chromium'), unpacked('chromium.br'), { mode: 0o755 })
    run('tar', ['-xC', browser, '--no-same-owner'], unpacked('swiftshader.tar.br')) // draws in place of a graphics processor
    renameSync(browser, folder)
  } catch (error) {
    console.error(String(error))
  } finally {
    rmSync(unfinished, { recursive: true, force: true })
  }
}
