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
 * What follows every login once its token is stored: the screens load again, chat and push messages reach the user. Screens
 * and chat are served at once; it ends when the push service has been told too. `news` is the event that reports the login.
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
 * Refreshes the token for a tab that shows what one role has. When it names the other role, since an application to become a
 * counselor has been taken, the tabs load again. To be taken in setup.
 */
export function useRoleRefresh(isShownToDoctor: Ref<boolean>): () => void {
  const scope = getCurrentScope()
  const success = () => {
    if (scope?.active && isDoctor() !== isShownToDoctor.value) void afterLogin()
  }
  return () => refreshToken({ isRoutine: true, success })
}
