import { logOut } from '@/components/pages/account/logOut'
import { useAction } from '@/mixin/useAction'
import { useScreen } from '@/platform/page'

/** The button that ends the login, once the user is sure. */
export function useLogout() {
  const screen = useScreen()
  const [confirmLogout] = useAction(async () => {
    if (!(await screen.showModal({ content: '确认要退出吗？', confirmText: '确定' })) || !screen.isOpen()) return
    logOut()
    screen.close()
  })
  return confirmLogout
}
