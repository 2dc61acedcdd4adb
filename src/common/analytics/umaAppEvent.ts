/*
 * Lets components reach the event tables and both functions through `this`: the declarations tell
 * the compiler, and `install` sets the values. Both derive the `$` names from the exports of
 * `eventTables`, so a new table needs no change here.
 */
import type { App } from 'vue'
import { initEvent, trigger } from '@/nativeplugins/dataEventPlugin'
import * as eventTables from './eventTables'

type EventTables = { readonly [Name in keyof typeof eventTables as `$${Name}`]: (typeof eventTables)[Name] }

declare module 'vue' {
  interface ComponentCustomProperties extends EventTables {
    trigger: typeof trigger
    initEvent: typeof initEvent
  }
}

/** Puts the event tables (`$umaAppIndexEvent` …), `trigger` and `initEvent` on every screen and component. */
export const umaAppEvent = {
  install(app: App) {
    console.log('执行了install方法')
    const tables = Object.entries(eventTables).map(([name, table]) => [`$${name}`, table])
    Object.assign(app.config.globalProperties, Object.fromEntries(tables), { trigger, initEvent })
  },
}
