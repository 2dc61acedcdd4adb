import { logOut } from '@/components/pages/account/logOut'
import { countUnsent } from '@/components/pages/chat/outbox'
import { useAction } from '@/mixin/useAction'
import { useScreen } from '@/platform/page'

/** Logs out once the user has confirmed it. */
export function useLogout() {
  const screen = useScreen()
  const [confirmLogout] = useAction(async () => {
    const unsent = countUnsent()
    const loss = unsent ? `\n还有${unsent}条消息可能没有发送成功，退出后会从这部手机上删除。` : ''
    const isSure = await screen.showModal({ content: `确认要退出吗？${loss}`, confirmText: '确定' })
    if (!isSure || !screen.isOpen()) return
    logOut()
  })
  return confirmLogout
}
