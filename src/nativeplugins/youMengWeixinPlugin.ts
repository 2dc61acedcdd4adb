import { envConfig } from '@/common/envConfig'
import * as toast from '@/common/toast'
import { type Callbacks, createBridge, logged, passOnOutcome } from './bridge'

const weixin = createBridge('Orvo-YouMengWeiXin', 'YouMengWeiXin未定义')

/** For callers without a `fail` of their own: even on a phone without WeChat, a tap gets an answer. */
export const tellFailure = (message: string): void => toast.show(message || '打开微信失败')

export function isWeiXinInstall({ success, fail }: Callbacks = {}) {
  weixin.call('isWeiXinInstalled', {}, passOnOutcome({ success, fail: logged('', fail) }))
}

/** `success` receives the login token when the user comes back logged in from the mini-program. */
export function login({ version, success, fail }: Callbacks<string> & { version: string }) {
  launch(
    `pages/regist/regist?version=${version}`,
    {
      success(token) {
        if (token && typeof token === 'string') success?.(token)
        else fail?.('微信登录未完成')
      },
      fail: (message) => fail?.(message),
    },
    { tellsLaunch: false },
  )
}

interface ServiceOptions extends Callbacks<unknown> {
  productID?: string | number
  productTitle?: string
  productImage?: string
  customUserInfo?: string
}

/** Opens the customer-service chat, about a product or without one. */
export function openService({
  productID = '',
  productTitle = '',
  productImage = '',
  customUserInfo = '',
  success,
  fail,
}: ServiceOptions) {
  // The page reads the four values as they stand: none is encoded.
  launch(
    `pages/service/wxService?productID=${productID}&productTitle=${productTitle}`
      + `&productImage=${productImage}&customUserInfo=${customUserInfo}`,
    { success, fail },
  )
}

/** Opening the mini-program hands WeChat's step counts to the server. */
export function syncSteps({ success, fail }: Callbacks<unknown> = {}) {
  launch('pages/index/index', { success, fail })
}

export function openPage({ path, success, fail }: Callbacks<unknown> & { path?: string } = {}) {
  launch(path || 'pages/shop/shop-main/shop-main', { success, fail })
}

/**
 * Opens the maker's mini-program. It answers twice: once it is open, and again when the user returns, with what it
 * hands back. `success` hears both answers, or only the second if `tellsLaunch` is false.
 */
function launch(path: string, { success, fail = tellFailure }: Callbacks<unknown>, { tellsLaunch = true } = {}) {
  const record = { id: envConfig.miniProgramId, type: 0, path }
  weixin.call('launchMiniProgram', record, ({ code, msg = '', extraData }) => {
    if (code !== 'success') {
      logged('', fail)(msg)
      return
    }
    const isLaunch = msg === 'launchSuccess'
    if (isLaunch) console.log('打开微信成功')
    if (!isLaunch || tellsLaunch) success?.(extraData)
  })
}
