import { closeSignalR } from '@/common/chatClient'
import { loginOut } from '@/common/loginUtil'
import { isPatient } from '@/common/storage'
import { compare, getAPPAllVersion } from '@/common/version'
import { clearCacheData } from '@/common/vexapumpUtil'
import { deleteAlias } from '@/nativeplugins/youMengPushPlugin'
import { closeLeftScreens } from '@/platform/navigation'

/**
 * Logs the user out on this phone and closes their screens. No server is told. If one step fails, the others still run.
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

/** Deletes the pump's data. Shells up to 3.5.3 have no plug-in for pumps. */
async function forgetPump(): Promise<void> {
  const { appVersion } = await getAPPAllVersion()
  if (compare('3.5.3', appVersion) === -1) await clearCacheData()
}
