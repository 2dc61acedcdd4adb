import { createApp } from 'vue'
import App from './App.vue'
import { launch, reportErrors } from './appHooks'
import { followAccount } from './common/followAccount'
import { provideServerActionRoads } from './common/serverAction'
import { getAccount } from './common/storage'
import { askForLatestReading } from './components/pages/index/latestReading'
import HomeTab from './pages/index/index/index.vue'
import { followAddress } from './platform/address'
import { followBackKey } from './platform/backKey'
import { followBrokenPictures } from './platform/brokenPictures'
import { loadDialogs } from './platform/dialogs'
import { findFiles } from './platform/files'
import { whenIdle } from './platform/idle'
import { followKeyboard } from './platform/keyboard'
import { canKeepValues, loadKeyValues } from './platform/keyValue'
import { followMouse } from './platform/mouse'
import { pause } from './platform/pause'
import type { RouteRecord } from './platform/registry'
import { learnRoutes } from './platform/routes'
import {
  confirmStart,
  isPrivacyAgreed,
  openMissingSplash,
  reportUncaughtError,
  showInsteadOfApp,
} from './platform/runtime'
import { isAlone, loadComponent, type LoadScreen, screenComponents, setUpScreens, topScreen } from './platform/screens'
import { nativeShell } from './platform/shell'
import { followStatusBar } from './platform/statusBar'
import { platformName } from './platform/system'
import { followTextScale } from './platform/textScale'
import { checkStartUpdate } from './platform/updateCentre'
import { installServices } from './services'
import { startPages } from './startPages'
import './styles/tokens.css'
import './styles/base.css'

const mountPoint = '#app'
const noStorage = '浏览器不允许网站保存数据，请在浏览器设置中允许后，重新打开沃岚糖小帆。'
const patienceMs = 50
/** Waits for the next frame. A page in the background draws none, so there a timer ends the wait. */
const painted = () => Promise.race([new Promise(requestAnimationFrame).then(() => pause()), pause(100)])
const isDevelopment = import.meta.env.MODE === 'development'
const gallery: RouteRecord = { path: '/gallery', meta: {}, window: { navigationBarTitleText: '组件' } }

if (!canKeepValues()) {
  showInsteadOfApp(noStorage)
  await new Promise(() => undefined) // never resolves: without this the app cannot start
}
await Promise.all([loadKeyValues(), followTextScale(), findFiles()])
if (platformName() === 'android' && !isPrivacyAgreed()) {
  const { askPrivacyAgreement } = await import('./askPrivacyAgreement')
  await askPrivacyAgreement(mountPoint)
} else await openMissingSplash()

reportErrors()
// The first request on a phone: the splash screen covers the app until its answer comes.
const updateCheck = nativeShell() && checkStartUpdate()
updateCheck?.catch(() => undefined) // `launch` hears of the failure

const app = createApp(App)
app.config.errorHandler = (error) => {
  console.error(error)
  reportUncaughtError(error)
}
installServices(app)
provideServerActionRoads(() => import('./mixin/serverActionRoads'))
let screenFiles: typeof import('./screenFiles').screenFiles | undefined
const fetchScreenFiles = async () => {
  screenFiles = (await import('./screenFiles')).screenFiles
  return screenFiles
}
const findScreen: LoadScreen = (route) => {
  if (isDevelopment && route === 'gallery')
    return async () => (await import('./components/pages/gallery/GalleryScreen.vue')).default
  const file = `./${route}.vue`
  return screenFiles ? screenFiles[file] : fetchScreenFiles().then((files) => files[file])
}
const findRoutes = async () => [...(await import('./pages')).pages.routes, ...(isDevelopment ? [gallery] : [])]

setUpScreens(startPages, findScreen, getAccount, findRoutes)
screenComponents.set(startPages.entryPagePath, HomeTab)
followAccount()

await followAddress()

let root: Element | string = mountPoint
let show = (): unknown => undefined
if (topScreen()?.route === startPages.entryPagePath) {
  // The home tab is drawn into an element outside the page. The latest reading mostly arrives meanwhile, so the browser lays
  // out the tab once and not twice.
  const aside = document.createElement('div')
  aside.id = 'app'
  root = aside
  isAlone.value = true
  const reading = askForLatestReading()
  show = () =>
    Promise.race([reading, pause(patienceMs)]).then(() => document.querySelector(mountPoint)?.replaceWith(aside))
  await pause() // the request leaves before the drawing keeps the phone busy
}
followBrokenPictures()

app.mount(root)
await show()
await painted()
isAlone.value = false
confirmStart()

followBackKey()
followKeyboard()
followMouse()
followStatusBar()
launch(updateCheck)

setTimeout(() => Promise.all([learnRoutes(), fetchScreenFiles()]).catch(console.warn), 1_000) // before the first tap
setTimeout(fetchRest, 3_000)

/** Fetches the code of the dialogs and the tabs, one after the other, whenever the phone has nothing else to do. */
async function fetchRest(): Promise<void> {
  await new Promise<void>(whenIdle)
  loadDialogs()
  for (const { path } of startPages.routes) {
    await new Promise<void>(whenIdle)
    await loadComponent(path.slice(1)).catch(console.warn)
  }
}
