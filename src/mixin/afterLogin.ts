import { getCurrentScope, type Ref } from 'vue'
import { connect } from '@/common/chatClient'
import { events } from '@/common/events'
import { getRoleName, isDoctor } from '@/common/storage'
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
  addTags({ tags: [getRoleName()] })

  const { appVersion } = await getAPPAllVersion()
  if (compare('3.5.4', appVersion) === -1) addAlias()
  else setAlias()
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
