/*
 * Logs a user in by text-message code, by the operator's token or through WeChat, and takes note
 * of a password login that is completed elsewhere. The first three each obtain a token and hand it
 * to `enter`, which stores it, runs the follow-up work and closes the screen. Two flags remember
 * whether a login has succeeded. When the screen unloads, they decide which of two events goes to
 * whoever is waiting.
 */
import { ref } from 'vue'
import { loginEndpoints, statementPages } from '@/api/login'
import { umaAppCommonEvent } from '@/common/analytics/eventTables'
import { events, onEvent } from '@/common/events'
import { generateSignInfo } from '@/common/generateSignInfo'
import * as loading from '@/common/loading'
import { post, postNew } from '@/common/request'
import { styleConfig } from '@/common/styleConfig'
import { setToken } from '@/common/token'
import { compare, getAPPAllVersion, getAPPVersion } from '@/common/version'
import { afterLogin } from '@/mixin/afterLogin'
import { useAction } from '@/mixin/useAction'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { checkOneKeyLogin, oneKeyLogin } from '@/nativeplugins/youMengVerifyPlugin'
import { isWeiXinInstall, login as openWeixinLogin } from '@/nativeplugins/youMengWeixinPlugin'
import { onUnload, useScreen } from '@/platform/page'
import { platformName } from '@/platform/system'

const { event_login_open } = umaAppCommonEvent

/** The ways to log in. Whoever has asked for the login hears the outcome when the screen closes. */
export function useLogin() {
  const isWeixinInstalled = ref(true)
  const screen = useScreen()
  let loginStatus = false
  let PasswordLoginStatus = false

  /** Takes the token of a login. After the user has left it is dropped: the screen has already reported "no login". */
  async function enter(token: string, loginMethod: 'smsCode' | 'oneKeyLogin' | 'weixin'): Promise<void> {
    // Two ways may deliver a token one after the other, for instance the operator's sheet and
    // WeChat; only the first is stored.
    if (loginStatus || !screen.isOpen()) return
    setToken(token)
    // Set before the wait below, so that a second token is turned away meanwhile and leaving early
    // still reports a success.
    loginStatus = true
    const pushService = afterLogin('LoginSuccess')
    trigger(event_login_open, { loginMethod })
    await pushService
    screen.closeWithAbove()
  }

  const sendCode = (mobile: string) => post(loginEndpoints.SendLoginCode, { mobile, ...generateSignInfo(mobile) })

  const [logInByCode] = useAction(async (mobile: string, code: string) => {
    const version = await getAPPVersion()
    await enter(await loading.show('正在登录', post(loginEndpoints.SmsLogin, { mobile, code, version })), 'smsCode')
  })

  const [logInByOperator] = useAction(async (token: string) => {
    await enter(
      await loading.show('正在登录', postNew(loginEndpoints.Uverify, { token, os: platformName() })),
      'oneKeyLogin',
    )
  })

  const [enterByWeixin] = useAction((token: string) => enter(token, 'weixin'))
  const [logInByWeixin] = useAction(async () => {
    const version = await getAPPVersion()
    openWeixinLogin({ version, success: (token) => void enterByWeixin(token) })
  })

  /** Older shells lack the operator's sheet. */
  async function offerOperatorLogin(): Promise<void> {
    const { appVersion } = await getAPPAllVersion()
    if (compare('3.5.6', appVersion) !== -1) return
    // The check may answer after the user has left, so `success` asks for the screen again before
    // it opens the sheet.
    checkOneKeyLogin({
      success: () =>
        screen.isOpen()
        && oneKeyLogin({
          themeColor: styleConfig.quorvel_color_theme,
          privacyName: '《沃岚糖小帆隐私协议》',
          privacyUrl: statementPages.PrivacyStatement,
          success: (token) => void logInByOperator(token),
        }),
    })
  }

  void offerOperatorLogin()
  isWeiXinInstall({
    // The flag starts as true, and only a failed check turns it off.
    fail: () => {
      isWeixinInstalled.value = false
    },
  })
  trigger(event_login_open)

  onEvent('PasswordLoginSuccess', () => {
    // This login does not pass through `enter`: only the flag is set here, no token is stored and
    // the screen is not closed.
    PasswordLoginStatus = true
    trigger(event_login_open, { loginMethod: 'password' })
  })
  onUnload(() => events.emit(loginStatus || PasswordLoginStatus ? 'LoginSuccess' : 'LoginCancel', {}))

  return { isWeixinInstalled, sendCode, logInByCode, logInByWeixin }
}
