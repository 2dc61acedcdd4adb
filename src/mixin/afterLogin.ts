import { connect } from '@/common/chatClient'
import { events } from '@/common/events'
import { getRoleName } from '@/common/storage'
import { compare, getAPPAllVersion } from '@/common/version'
import { addAlias, addTags, setAlias } from '@/nativeplugins/youMengPushPlugin'

declare module '@/common/events' {
  interface AppEvents {
    /** Tells the login screen that the password screen over it has logged the user in. */
    PasswordLoginSuccess: Record<string, never>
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
