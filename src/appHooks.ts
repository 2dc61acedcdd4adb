import { umaAppCommonEvent } from './common/analytics/eventTables'
import { assetsConfig } from './common/assetsConfig'
import { closeSignalR, connect } from './common/chatClient'
import { chatMessageType } from './common/chatTypes'
import { envConfig } from './common/envConfig'
import { events } from './common/events'
import { globalData } from './common/globalData'
import { sameId } from './common/ids'
import { logText } from './common/logText'
import { submitError } from './common/quorvelLog'
import { getbbsUserId, isDoctor, isLogin } from './common/storage'
import * as toast from './common/toast'
import { trigger } from './nativeplugins/dataEventPlugin'
import type { Empty } from './nativeplugins/bridge'
import { remindPushService } from './mixin/afterLogin'
import { addPushEventListener, deleteLeftAliases, type PushEvent } from './nativeplugins/youMengPushPlugin'
import { removeLeftFiles } from './platform/files'
import { forgetRemovedValues } from './platform/keyValue'
import { closeSplash, lockPortrait, onAppHide, onAppShow, onUncaughtError, setInterfaceStyle } from './platform/runtime'
import { setForeground } from './platform/screens'
import { createSound, type Sound } from './platform/sound'
import { onNetworkChange, statusBarHeight } from './platform/system'
import type { UpdateAnswer } from './platform/updateCentre'
import { vibrateLong } from './platform/vibration'

/** The native splash screen closes by then at the latest, whatever the update check does. */
const splashLimitMs = 90_000
/** Push messages and the chat hub wait this long, so that their code does not slow down the first screen. */
const firstContactMs = 1_000
/** The types of push messages that announce a new reading. Counselors get the second for a critical one. */
const readingPushes = ['PATIENT_NEW_GLUCOSE', 'NOTIFICATION_CRISIS']

/** Called before all else, so that every later error is reported. */
export const reportErrors = (): unknown => onUncaughtError(report)

/** The start-up steps of the app as a whole. None of them holds up the first screen. */
export function launch(updateCheck?: Promise<UpdateAnswer>): void {
  globalData.statusBarHeight = statusBarHeight()
  onAppShow(show)
  onAppHide(hide)
  onNetworkChange(renewAliases)

  lockPortrait()
  setInterfaceStyle('light')
  let notice: Sound | undefined
  guardSplash(updateCheck)
  events.on('receiveEvent', ({ Type, FromUserId }) => {
    const isOwn = sameId(FromUserId, getbbsUserId()) // comes back from a group or from the user's other phone
    if (isOwn || Type === chatMessageType.assistantAnswer) return
    notice ??= createSound(assetsConfig.chatMessageNotice)
    notice.play().catch(() => undefined)
    vibrateLong()
  })
  // When a server ends the login, no screen closes the hub, and it would go on bringing that user's messages.
  events.on('LoginOut', closeSignalR)
  const appStart = isLogin() ? (isDoctor() ? '咨询师' : '患者') : '未登录'
  trigger(umaAppCommonEvent.event_app_start, { appStart })
  setTimeout(reachServices, firstContactMs)
}

function guardSplash(updateCheck?: Promise<UpdateAnswer>): void {
  if (envConfig.environment === 'development') closeSplash()
  const limit = setTimeout(closeSplash, splashLimitMs)
  globalData.updateCheck = import('./common/update')
    .then(({ update }) => update(updateCheck))
    .catch((error: unknown) => console.log('update check', error))
    .finally(() => {
      clearTimeout(limit)
      closeSplash()
    })
}

function show(): void {
  toast.resume()
  setForeground(true)
  renewAliases()
}

/** Catches up on logins and logouts that the push service has not heard of. */
function renewAliases(): void {
  deleteLeftAliases()
  remindPushService()
}

function reachServices(): void {
  addPushEventListener({ success: hearPush })
  connect()
  import('./mixin/chatBadge').catch(console.warn) // loading it starts the count of unread messages
  renewAliases()
  import('./mixin/useDraft').then(({ removeOldDrafts }) => removeOldDrafts()).catch(console.warn)
  removeLeftFiles()
  forgetRemovedValues().catch(console.warn)
}

/** A new reading may be announced while the user looks at the readings, so their screens are told. */
function hearPush(event: PushEvent | Empty): void {
  const { push_type = '' } = (event && event.extra) || event || {}
  if (readingPushes.includes(push_type)) events.emit('readingsCame', {})
}

function hide(): void {
  setForeground(false)
  console.log('App Hide')
}

function report(thrown: unknown): void {
  const error =
    thrown instanceof Error ? thrown : new Error(typeof thrown === 'object' ? logText(thrown) : String(thrown))
  const { message, name, fileName, lineNumber, columnNumber, stack } = error as Error & {
    fileName?: string
    lineNumber?: number
    columnNumber?: number
  }
  const text =
    `${error}\nmessage:${message}\nname:${name}\nfileName:${fileName}\nlineNumber:${lineNumber}`
    + `\ncolumnNumber:${columnNumber} \nstack:${stack}`
  void submitError(text)
  console.log('APP报错信息:=============start===============')
  console.log(text)
  console.log('APP报错信息:=============end===============')
}
