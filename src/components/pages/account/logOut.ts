import { closeSignalR } from '@/common/chatClient'
import { loginOut } from '@/common/loginUtil'
import { isPatient } from '@/common/storage'
import { compare, getAPPAllVersion } from '@/common/version'
import { clearCacheData } from '@/common/vexapumpUtil'
import { deleteAlias } from '@/nativeplugins/youMengPushPlugin'
import { closeLeftScreens } from '@/platform/navigation'

/**
 * Ends the login on this phone, of which no server hears, and closes what the user has open. Whatever fails, the rest is done.
 */
export function logOut(): void {
  const mayHavePump = isPatient()
  for (const step of [deleteAlias, closeSignalR, loginOut, closeLeftScreens]) {
    try {
      step()
    } catch (error) {
      console.error('logOut', error)
    }
  }
  if (mayHavePump) forgetPump().catch((error: unknown) => console.error('forgetPump', error))
}

/** Older shells know no pump. */
async function forgetPump(): Promise<void> {
  const { appVersion } = await getAPPAllVersion()
  if (compare('3.5.3', appVersion) === -1) await clearCacheData()
}
