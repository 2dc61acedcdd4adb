import { loginEndpoints } from '@/api/login'
import { events } from '@/common/events'
import { hex_md5 } from '@/common/hexMd5'
import * as loading from '@/common/loading'
import { checkBindPhone } from '@/common/loginUtil'
import { post } from '@/common/request'
import { setToken } from '@/common/token'
import { getAPPVersion } from '@/common/version'
import { afterLogin } from '@/mixin/afterLogin'
import { useAction } from '@/mixin/useAction'
import { goBack, pageStack } from '@/platform/navigation'
import { onUnload, useScreen } from '@/platform/page'

/** Logs in with a password. An account without a phone is let in once the user has bound one. */
export function usePasswordLogin() {
  const screen = useScreen()
  let loginStatus = false

  const [logIn] = useAction(async (user: string, password: string) => {
    const version = await getAPPVersion()
    const token = await loading.show('正在登录', post(loginEndpoints.Login, { user, pwd: hex_md5(password), version }))
    if (!screen.isOpen()) return // the user has left, and the waiting screen was told "no login"
    setToken(token)
    checkBindPhone({ success: () => void complete(), fail: () => console.log('phone binding cancelled') })
  })

  async function complete(): Promise<void> {
    if (loginStatus) return
    loginStatus = true
    await afterLogin('PasswordLoginSuccess')
    screen.closeWithAbove()
    if (pageStack().at(-1)?.route === 'pages/login/login/login') await goBack()
  }

  onUnload(() => {
    if (loginStatus) events.emit('LoginSuccess', {})
  })
  return logIn
}
