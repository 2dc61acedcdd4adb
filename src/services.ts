/*
 * Makes the core modules reachable from every template as global properties and registers two
 * components by name. The one `services` object gives both the values at run time and, through its
 * type, what the type checker knows of them, so an entry added there needs no second declaration.
 */
import type { App } from 'vue'
import { umaAppEvent } from './common/analytics/umaAppEvent'
import { assetsConfig } from './common/assetsConfig'
import * as chatClient from './common/chatClient'
import * as consoleLog from './common/consoleLog'
import * as dateFormat from './common/dateFormat'
import * as deviceConfig from './common/deviceConfig'
import { envConfig } from './common/envConfig'
import * as loading from './common/loading'
import * as loginUtil from './common/loginUtil'
import * as quorvelLog from './common/quorvelLog'
import * as request from './common/request'
import * as stateStore from './common/stateStore'
import * as storage from './common/storage'
import { styleConfig } from './common/styleConfig'
import * as toast from './common/toast'
import * as uma from './common/umaStub'
import { lazyPart } from './components/common/lazyPart'

/** The core services as Vue offers them to every template, such as `$storage`. Code imports the modules themselves. */
const services = {
  $uma: uma,
  $storage: storage,
  $http: request,
  $assets: assetsConfig,
  $config: envConfig,
  $device: deviceConfig,
  $Login: loginUtil,
  $loading: loading,
  $toast: toast,
  $style: styleConfig,
  $console: consoleLog,
  $signalR: chatClient,
  $dateFormat: dateFormat,
  $quorvelLog: quorvelLog,
  $store: stateStore,
}

type Services = typeof services

declare module 'vue' {
  // Merges into Vue's own interface, so that `$storage` and the others are typed on every
  // component instance.
  interface ComponentCustomProperties extends Services {}
}

export function installServices(app: App): void {
  app.use(umaAppEvent)
  // Has to run before a component that reads these properties renders.
  Object.assign(app.config.globalProperties, services)
  // The `import()` stands inside a function, so installing the app does not yet load the
  // component's code.
  app.component(
    'RefreshList',
    lazyPart(() => import('./components/common/list/RefreshList.vue')),
  )
  app.component(
    'CommonShare',
    lazyPart(() => import('./components/common/share/commonShare.vue')),
  )
}
