import { isPatient } from '@/common/storage'
import { clearCacheData } from '@/common/vexapumpUtil'
import { compare, getAPPAllVersion } from '@/common/version'
import { logOut } from '@/components/pages/account/logOut'
import { useAction } from '@/mixin/useAction'
import { useScreen } from '@/platform/page'

/** The button that ends the login, once the user is sure. */
export function useLogout() {
  const screen = useScreen()
  const [confirmLogout] = useAction(async () => {
    if (!(await screen.showModal({ content: '确认要退出吗？', confirmText: '确定' })) || !screen.isOpen()) return
    const mayHavePump = isPatient()
    logOut()
    if (mayHavePump) forgetPump().catch((error: unknown) => console.error('forgetPump', error))
    screen.close()
  })
  return confirmLogout
}

/** Older shells know no pump. */
async function forgetPump(): Promise<void> {
  const { appVersion } = await getAPPAllVersion()
  if (compare('3.5.3', appVersion) === -1) await clearCacheData()
}
