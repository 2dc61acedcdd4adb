import { spawnSync } from 'node:child_process'
import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'

const names = [
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'microsoft-edge',
  'chrome',
  'chrome.exe',
  'msedge.exe',
]
const usualPlaces = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
  'C:\\Program Files (x86)\\Microsoft\\Edge\\Application\\msedge.exe',
]

const runs = (path: string): boolean => {
  try {
    accessSync(path, constants.X_OK)
    return true
  } catch {
    return false
  }
}

/** The first of these programs that is installed. */
export const onPath = (...programs: string[]): string | undefined =>
  (process.env.PATH ?? '')
    .split(delimiter)
    .flatMap((folder) => programs.map((name) => join(folder, name)))
    .find(runs)

/** Installs packages if this machine is a Debian and the user may do so. */
export function installFromDebian(what: string, ...packages: string[]): void {
  if (process.getuid?.() !== 0 || spawnSync('apt-get', ['--version']).status !== 0) return
  console.log(`Installing ${what} from Debian's packages …`)
  const options = { stdio: 'inherit', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } } as const
  spawnSync('apt-get', ['update', '-qq'], options)
  spawnSync('apt-get', ['install', '-y', '-qq', '--no-install-recommends', ...packages], options)
}

/**
 * Chromium obeys only the last list of disabled features, so this one replaces Playwright's. It repeats those features
 * of it that a test could notice.
 */
const unwanted = [
  'AvoidCorsURLLoaderRestartOnRedirect',
  'AvoidUnnecessaryBeforeUnloadCheckSync',
  'DestroyProfileOnBrowserClose',
  'HttpsFirstBalancedModeAutoEnable',
  'HttpsUpgrades',
  'MediaRouter',
  'NetworkTimeServiceQuerying',
  'OptimizationHints',
  'PaintHolding',
  'PreconnectToSearch',
  'ThirdPartyStoragePartitioning',
]
/**
 * The suggestions below the address bar. Each window would spend half a second on them, although it has no address bar.
 */
const suggestions = ['AimEnabled', 'WebUIOmniboxPopup', 'WebUIOmniboxAimPopup', 'WebUIOmniboxFullPopup']

export const launchOptions = (args: readonly string[] = []) => ({
  executablePath: findChromium(),
  args: [`--disable-features=${[...unwanted, ...suggestions].join()}`, ...args],
})

/**
 * Finds a Chromium for the tests: the one that CHROMIUM_PATH names, or an installed one. If there is none, it installs
 * Debian's package.
 */
export function findChromium(): string {
  const named = process.env.CHROMIUM_PATH
  if (named) return named
  const found = onPath(...names) ?? usualPlaces.find(runs)
  if (found) return found
  installFromDebian('Chromium', 'chromium', 'fonts-noto-cjk')
  const installed = onPath(...names)
  if (!installed) throw new Error('No Chromium found. Install Chromium or Chrome, or set CHROMIUM_PATH to its program.')
  return installed
}
