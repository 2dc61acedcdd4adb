import { type Callbacks, createBridge, logged, passOn, passOnOutcome } from './bridge'

interface OneKeyLoginOptions extends Callbacks<string> {
  themeColor: string
  /** The name and the address of the app's own privacy policy, which stands beside the operator's. */
  privacyName: string
  privacyUrl: string
}

const verify = createBridge('Orvo-YouMengVerify', 'VerifyPlugin未定义')

/** Can the user log in with the phone's own number? */
export function checkOneKeyLogin({ success, fail }: Callbacks = {}) {
  verify.call('checkOneKeyLogin', {}, passOnOutcome({ success, fail: logged('一键登录验证失败:', fail) }))
}

/** Shows the operator's login page; `success` receives the operator's token, which the server turns into a login. */
export function oneKeyLogin(options: OneKeyLoginOptions) {
  // This plug-in takes the options as they are.
  verify.call(
    'oneKeyLogin',
    options,
    passOn({
      success: options.success,
      fail: logged('一键登录失败:', options.fail),
    }),
  )
}
