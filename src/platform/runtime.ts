import { appId, appVersion } from './appVersion'
import { Cancelled } from './cancelled'
import { createEventBus, type Off } from './events'
import { sendHttp } from './http'
import { readValue, removeValue, writeValue, writeValueLater } from './keyValue'
import { pause } from './pause'
import { nativePlugin } from './plugins'
import { nativeShell } from './shell'

const shellSystem = () => nativeShell()?.getPlatform()

/** `appVersion` is the native shell's, `wgtVersion` this bundle's; a browser has the bundle only. */
export async function appVersions(): Promise<{ appid: string; appVersion: string; wgtVersion: string }> {
  const wgtVersion = appVersion.name
  if (!nativeShell()) return { appid: appId, appVersion: wgtVersion, wgtVersion }
  const { App } = await import('@capacitor/app')
  const { id, version } = await App.getInfo()
  return { appid: id, appVersion: version, wgtVersion }
}

/** The last new version that was run, how often, and the one before (null: the files that the shell came with). */
interface Trial {
  version: string
  times: number
  before: string | null
  /** The user has left the app during the present try, so `times` does not count this try. */
  wasLeft?: boolean
}
const trialKey = 'packageTrial'
const lastTrial = () => readValue(trialKey) as Trial | undefined
/** A new version has to run this long. By then it has made its first calls to the phone, which might end the app. */
const trialMs = 5_000

export function timesTried(version: string): number {
  const trial = lastTrial()
  return trial?.version === version ? trial.times : 0
}

/**
 * Starts the app anew at its first screen, if wanted with a new version that is already on the phone. The new version
 * is on trial: later starts run the version before, until the new one has confirmed its start (`confirmStart`).
 * Otherwise a version that ends the app at every start could never be replaced.
 */
export function restartApp(newVersion?: string): void {
  history.replaceState(null, '', location.pathname + location.search)
  if (!nativeShell()) return location.reload()
  inBackground(
    import('@capawesome/capacitor-live-update').then(async ({ LiveUpdate }) => {
      if (!newVersion) return LiveUpdate.reload()
      const { bundleId: before } = await LiveUpdate.getNextBundle()
      const trial: Trial = { version: newVersion, times: timesTried(newVersion) + 1, before }
      await writeValueLater(trialKey, trial)
      await LiveUpdate.setNextBundle({ bundleId: newVersion })
      await Promise.all([LiveUpdate.reload(), LiveUpdate.setNextBundle({ bundleId: before })]) // in this order
    }),
  )
}

/** Resolves when the shell has heard of the start. Only then does it know which version failed before this one. */
export let started: Promise<unknown> | undefined

/**
 * Tells the native shell that this version of the app has started. A shell that does not hear it within `readyTimeout`
 * (capacitor.config.ts) goes back to the files that it came with, and the next start runs the version before.
 */
export function confirmStart(): void {
  if (!nativeShell()) return
  started = import('@capawesome/capacitor-live-update')
    .then(async ({ LiveUpdate }) => {
      const { currentBundleId, previousBundleId, rollback } = await LiveUpdate.ready()
      const keep = (bundleId: string) => LiveUpdate.setNextBundle({ bundleId }).catch(console.warn)
      const trial = lastTrial()
      if (currentBundleId) {
        const { bundleId: next } = await LiveUpdate.getNextBundle()
        if (currentBundleId !== next) await tryOut(() => keep(currentBundleId))
      } else if (rollback && trial?.before && trial.version === previousBundleId) await keep(trial.before)
    })
    .catch(console.warn)
}

/**
 * Makes later starts run this version, too, once the user has had it in front of them for a moment. If they leave
 * earlier, this start does not count as a try. A crash leaves no time to take the try back, so it counts.
 */
async function tryOut(keep: () => unknown): Promise<void> {
  const { App } = await import('@capacitor/app')
  const trial = lastTrial()
  // An iPhone may have loaded the page anew after the user had left. That is another try.
  const times = trial?.wasLeft ? trial.times + 1 : trial?.times
  let ending: ReturnType<typeof setTimeout> | undefined
  const follow = (isInFront: boolean) => {
    clearTimeout(ending)
    if (isInFront) ending = setTimeout(keep, trialMs)
    if (times) writeValue(trialKey, { ...trial, times: isInFront ? times : times - 1, wasLeft: !isInFront })
  }
  await App.addListener('appStateChange', ({ isActive }) => follow(isActive))
  await App.addListener('pause', () => follow(false)) // Android tells the change later, and may end the app before
  follow((await App.getState()).isActive)
}

/** Whether the back key may leave the app. In a browser it only moves through the history. */
export const leavesByBackKey = (): boolean => !!nativeShell()

/** Leaves only this text on the page, where the app cannot start or has ended. */
export function showInsteadOfApp(text: string): void {
  const line = document.createElement('p')
  line.style.padding = '20vh var(--space-5)'
  line.textContent = text
  document.body.replaceChildren(line)
}

export function quitApp(): void {
  if (shellSystem() === 'android') {
    inBackground(import('@capacitor/app').then(({ App }) => App.exitApp()))
  } else if (shellSystem() === 'ios') {
    // An iPhone app cannot end itself. An empty page would look like a crash.
    showInsteadOfApp('应用已退出。返回桌面后再次打开，即可重新开始。')
    onAppShow(restartApp)
  } else {
    window.close() // browsers obey only for a window that a page has opened
    location.replace('about:blank')
  }
}

/**
 * Whether the address is that of a new native shell which this phone can install. An iPhone takes one only from its store.
 */
export const isNewShell = (url: string): boolean => shellSystem() === 'android' && /\.apk([?#]|$)/i.test(url)

/**
 * Installs a downloaded version; the restart that follows runs it. Rejects when the present version stays. (A native
 * shell downloads the packages of `resourcePackage.ts` itself.)
 *
 * An Android phone asks its user, makes sure that the package is the maker's and ends this app to replace it. In a
 * browser the restart itself loads what the server has. Unless forced, the server must have another version than this
 * one: an update that is offered too early would restart the app for ever.
 */
export async function installPackage(path: string, { force }: { force: boolean }): Promise<void> {
  if (!nativeShell()) {
    if (!force && !(await isNewVersionServed())) throw new Error('install:fail no newer version')
    return
  }
  if (!isNewShell(path)) throw new Error('install:fail not a package for this device')
  await callPlugin('FileOpener', 'open', { filePath: path, contentType: 'application/vnd.android.package-archive' })
  const { App } = await import('@capacitor/app')
  await new Promise<void>((resolve) => {
    const listening = App.addListener('resume', () => {
      resolve()
      void listening.then(({ remove }) => remove())
    })
  })
  throw new Cancelled()
}

/**
 * Loads the page anew if the server has another version of the app by now. The server then lacks the files of the
 * running version.
 */
export function followUpdate(): Promise<void> {
  return installPackage('', { force: false }).then(
    () => location.reload(),
    () => undefined,
  )
}

export function lockPortrait(): void {
  if (shellSystem() !== 'android') return // the iPhone's project has a setting for it, and a browser's window stays as it is
  inBackground(
    import('@capacitor/screen-orientation').then(({ ScreenOrientation }) =>
      ScreenOrientation.lock({ orientation: 'portrait-primary' }),
    ),
  )
}

/** Keeps a phone in dark mode from recolouring the app. */
export function setInterfaceStyle(style: 'light'): void {
  document.documentElement.style.colorScheme = `only ${style}`
}

/** The shell's opening picture; a browser has none. */
export function closeSplash(): void {
  if (!nativeShell()) return
  uncover()
  inBackground(import('@capacitor/splash-screen').then(({ SplashScreen }) => SplashScreen.hide()))
}

/** Shows the opening picture again, after a question that it would have covered. Ends once `closeSplash` can close it. */
export async function reopenSplash(): Promise<void> {
  if (!nativeShell()) return
  try {
    const [{ App }, { SplashScreen }] = await Promise.all([
      import('@capacitor/app'),
      import('@capacitor/splash-screen'),
    ])
    // An Android phone takes it away when the user leaves the app or is asked for a permission.
    await App.addListener('pause', uncover)
    let isLate = false
    const shown = SplashScreen.show({ autoHide: false, fadeInDuration: 0 }).then(() => {
      if (isLate) closeSplash()
      else sessionStorage.removeItem(uncoveredKey)
    })
    await Promise.race([shown, pause(1_000)])
    isLate = true
  } catch (error) {
    console.warn(error)
  }
}

/**
 * A shell that wrongly takes the web view for an old one shows no opening picture at any start. Without the picture, a
 * new version would restart the app while it is in use. `public/outdated.html` marks such phones.
 */
export async function openMissingSplash(): Promise<void> {
  if (localStorage.hasNoSplash && mayRestart()) await reopenSplash()
}

/**
 * Kept in the session storage, since an iPhone may end the page in the background. It then loads the page again,
 * without the opening picture.
 */
const uncoveredKey = 'isUncovered'
const uncover = () => sessionStorage.setItem(uncoveredKey, 'true')

/**
 * Whether the app may restart by itself: on a phone while the opening picture covers it, in a browser until the first
 * tap or key.
 */
export function mayRestart(): boolean {
  const { userActivation } = navigator as { userActivation?: UserActivation }
  return nativeShell() ? !sessionStorage.getItem(uncoveredKey) : !userActivation?.hasBeenActive
}

/** Calls the listener at every return to the foreground, but not at the start of the app. */
export function onAppShow(listener: () => void): Off {
  watchVisibility()
  return visibility.on('show', listener)
}

export function onAppHide(listener: () => void): Off {
  watchVisibility()
  return visibility.on('hide', listener)
}

/** Browsers report a delayed size observation as an error. It is none: they catch up in the next frame. */
const isLayoutNote = (thrown: unknown): boolean =>
  typeof thrown === 'string' && thrown.startsWith('ResizeObserver loop')

/**
 * Calls the listener with every error that nothing has caught, also in promises. `Cancelled` is left out: the user has
 * backed out of something, and nothing has failed.
 */
export function onUncaughtError(listener: (thrown: unknown) => void): Off {
  const stop = new AbortController()
  const tell = (thrown: unknown) => {
    if (!(thrown instanceof Cancelled) && !isLayoutNote(thrown)) listener(thrown)
  }
  addEventListener('error', ({ error, message }) => tell(error ?? message), stop)
  addEventListener('unhandledrejection', ({ reason }) => tell(reason), stop)
  return () => stop.abort()
}

const reported = new Set<string>()

/**
 * For errors that were caught elsewhere but should still be reported. The same error is reported once, also when every row
 * of a list throws it.
 */
export function reportUncaughtError(error: unknown): void {
  const [message, ...places] = String((error instanceof Error && error.stack) || error).split('\n')
  const origin = [message, ...places.slice(0, 2)].join()
  if (reported.has(origin)) return
  reported.add(origin)
  dispatchEvent(new ErrorEvent('error', { error }))
}

/** Hands an address to the phone: a web page to its browser, another scheme to the app that owns it. */
export function openExternally(url: string): void {
  const { protocol, href } = new URL(url, location.href)
  if (protocol === 'javascript:') throw new Error('A script is no address')
  if (protocol === 'https:' || protocol === 'http:') window.open(href, '_blank', 'noopener')
  else location.href = href
}

const privacyKey = 'privacyAgreed'

/** Whether the user has agreed to the service agreement and the privacy policy on this phone. */
export const isPrivacyAgreed = (): boolean => readValue(privacyKey) === true
export const recordPrivacyAgreement = (): void => writeValue(privacyKey, true)
export const withdrawPrivacyAgreement = (): void => removeValue(privacyKey)

const visibility = createEventBus<{ show: void; hide: void }>()
let isWatching = false
let isVisible = document.visibilityState === 'visible'

function watchVisibility(): void {
  if (isWatching) return
  isWatching = true
  const change = (visible: boolean) => {
    if (visible === isVisible) return // a phone repeats itself after a permission dialog
    isVisible = visible
    visibility.emit(visible ? 'show' : 'hide', undefined)
  }
  if (!nativeShell()) {
    document.addEventListener('visibilitychange', () => change(document.visibilityState === 'visible'))
    return
  }
  inBackground(
    import('@capacitor/app').then(async ({ App }) => {
      if (shellSystem() === 'ios') {
        // its state also changes under every system dialog
        await App.addListener('pause', () => change(false))
        await App.addListener('resume', () => change(true))
      } else {
        await App.addListener('appStateChange', ({ isActive }) => change(isActive))
      }
    }),
  )
}

/**
 * The login page of a hotel's network also answers with status 200. So the answer only counts if it names a script in the
 * same folder as this page's own.
 */
async function isNewVersionServed(): Promise<boolean> {
  const script = document.querySelector('script[type=module][src]')?.getAttribute('src')
  const { statusCode, data } = await sendHttp({ url: location.pathname })
  if (statusCode !== 200 || !script) return false
  const served = new DOMParser()
    .parseFromString(String(data), 'text/html')
    .querySelector('script[type=module][src]')
    ?.getAttribute('src')
  return !!served && served !== script && folderOf(served) === folderOf(script)
}
const folderOf = (path: string): string => path.slice(0, path.lastIndexOf('/'))

function callPlugin(plugin: string, method: string, argumentRecord: object): Promise<void> {
  return new Promise((resolve, reject) => {
    const call = nativePlugin(plugin)?.[method]
    if (!call) throw new Error(`${plugin} is missing`)
    call(argumentRecord, (result?: { code?: string; msg?: string }) => {
      if ((result?.code ?? 'success') === 'success') resolve()
      else reject(new Error(result?.msg))
    })
  })
}

/** For work whose failure does not stop the app; it is only logged. */
function inBackground(work: Promise<unknown>): void {
  work.catch((error: unknown) => console.warn(error))
}
