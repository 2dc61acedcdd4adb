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
import { loadDialogs } from './platform/dialogs'
import { followKeyboard } from './platform/keyboard'
import { loadKeyValues } from './platform/keyValue'
import type { RouteRecord } from './platform/registry'
import { learnRoutes } from './platform/routes'
import { isPrivacyAgreed, reportUncaughtError } from './platform/runtime'
import { type LoadScreen, screenComponents, setUpScreens, topScreen } from './platform/screens'
import { followStatusBar } from './platform/statusBar'
import { platformName } from './platform/system'
import { followTextScale } from './platform/textScale'
import { installServices } from './services'
import { startPages } from './startPages'
import './styles/tokens.css'
import './styles/base.css'

const mountPoint = '#app'
const isDevelopment = import.meta.env.MODE === 'development'
const gallery: RouteRecord = { path: '/gallery', meta: {}, window: { navigationBarTitleText: '组件' } }

await Promise.all([loadKeyValues(), followTextScale()])
if (platformName() === 'android' && !isPrivacyAgreed()) {
  const { askPrivacyAgreement } = await import('./askPrivacyAgreement')
  await askPrivacyAgreement(mountPoint)
}

reportErrors()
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

if (topScreen()?.route === startPages.entryPagePath) {
  askForLatestReading()
  await new Promise((resolve) => setTimeout(resolve)) // the request leaves before the drawing keeps the phone busy
}
followBackKey()
followKeyboard()
followStatusBar()

app.mount(mountPoint)

launch()

setTimeout(() => Promise.all([learnRoutes(), fetchScreenFiles()]).catch(console.warn), 1_000) // before the first tap
setTimeout(loadDialogs, 3_000)
