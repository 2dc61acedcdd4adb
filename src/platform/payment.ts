import { Cancelled } from './cancelled'
import { DeviceFailure } from './media/deviceFailure'
import { nativePlugin } from './plugins'

/** The payment object, which the shop's server has made and signed. It is passed on unchanged. */
export interface WeChatPayOrder {
  timeStamp?: string | number
  nonceStr?: string
  package?: string
  paySign?: string
  signType?: string
  [field: string]: unknown
}

export interface PaymentRequest {
  provider: 'alipay' | 'wxpay'
  /** Alipay's order text, or WeChat's payment object. */
  orderInfo: string | WeChatPayOrder
}

/** One of these is in the texts of the two services when the user has cancelled. */
const cancelMarks = ['-2', '62001']

/**
 * Opens the provider's payment. Resolves once the provider reports the payment as made; a user who backs out rejects
 * with `Cancelled`, anything else with a `DeviceFailure` that carries the provider's text. A failure does not prove that no
 * money went, and there may be no answer at all.
 */
export function requestPayment(request: PaymentRequest): Promise<void> {
  return new Promise((resolve, reject) => {
    const plugin = nativePlugin('Orvo-Payment')
    if (!plugin?.requestPayment) throw new DeviceFailure('missing', '当前环境不支持支付，请在手机APP中完成支付')
    plugin.requestPayment(request, ({ code, msg = '' }) => {
      if (code === 'success') resolve()
      else if (code === 'cancel' || cancelMarks.some((mark) => `${code} ${msg}`.includes(mark)))
        reject(new Cancelled(msg))
      else reject(new DeviceFailure('failed', msg || '支付失败'))
    })
  })
}
