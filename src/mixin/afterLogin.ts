import { getCurrentScope, type Ref } from 'vue'
import { connect } from '@/common/chatClient'
import { events } from '@/common/events'
import { checkEmpty, getbbsUserId, getItem, getRoleName, isDoctor, setUserItem } from '@/common/storage'
import { refreshToken } from '@/common/token'
import { compare, getAPPAllVersion } from '@/common/version'
import { addAlias, addTags, setAlias } from '@/nativeplugins/youMengPushPlugin'

declare module '@/common/events' {
  interface AppEvents {
    /** Tells the login screen that the password screen over it has logged the user in. */
    PasswordLoginSuccess: NoPayload
  }
}

/**
 * To be called after every login, once its token is stored: the screens load again, and the chat and the push service are
 * told who the user is. Ends when the push service has been told. `news` is the event that reports the login.
 */
export async function afterLogin(news?: 'LoginSuccess' | 'PasswordLoginSuccess'): Promise<void> {
  if (news) events.emit(news, {})
  events.emit('refreshIndexPage', {})
  events.emit('refreshMyPage', {})
  connect()
  await tellPushService()
}

/** The user whose login the push service has confirmed last. */
const heardOfKey = 'push_heard_of'
const presentUser = () => `${getbbsUserId()} ${getRoleName()}`
/** The user whose login was reported last since the start of the app; undefined if that has failed. */
let latest: { user: string } | undefined

async function tellPushService(): Promise<void> {
  const mine = { user: presentUser() }
  latest = mine
  const fail = () => {
    if (latest === mine) latest = undefined
  }
  setUserItem(heardOfKey, undefined)
  const isTagged = new Promise<void>((success) => addTags({ tags: [getRoleName()], success, fail }))
  const { appVersion } = await getAPPAllVersion()
  const giveAlias = compare('3.5.4', appVersion) === -1 ? addAlias : setAlias
  const hasAlias = new Promise<void>((success) => giveAlias({ success, fail }))
  void Promise.all([isTagged, hasAlias]).then(() => {
    if (latest === mine) setUserItem(heardOfKey, mine.user)
  })
}

// A logout withdraws the alias, and not every login calls `afterLogin`. So `remindPushService` has to look again.
events.on('LoginOut', () => {
  latest = undefined
  setUserItem(heardOfKey, undefined)
})

/**
 * Reports the login again if the push service has not confirmed it, for example without a network: else no message
 * would ever reach the user. A plug-in that is missing or does not answer is asked once after each start of the app.
 */
export function remindPushService(): void {
  const user = presentUser()
  if (!checkEmpty(getbbsUserId()) && user !== latest?.user && user !== getItem(heardOfKey)) void tellPushService()
}

/**
 * Gives a function that refreshes the token, for tabs that differ for patients and counselors. An application to become a
 * counselor may have been accepted: then the new token names the other role, and the tabs load again. In setup.
 */
export function useRoleRefresh(isShownToDoctor: Ref<boolean>): () => void {
  const scope = getCurrentScope()
  const success = () => {
    if (scope?.active && isDoctor() !== isShownToDoctor.value) void afterLogin()
  }
  return () => refreshToken({ isRoutine: true, success })
}
