import type { PaymentRequest, WeChatPayOrder } from '@/platform/payment'
import type { PluginResult } from '@/platform/plugins'
import { ask, failure, Simulator, success } from '../simulator'

interface Outcome {
  title: string
  takesMoney?: true
  /** Without an answer the app never hears how the payment ended. */
  answer?: PluginResult
}

const outcomes = {
  paid: { title: '支付成功', takesMoney: true, answer: success() },
  cancelled: { title: '用户取消', answer: { code: 'cancel', msg: '用户取消' } },
  failed: { title: '支付失败', answer: failure('支付失败') },
  silent: { title: '没有回应' },
  paidSilently: { title: '已扣款，没有回应', takesMoney: true },
  paidUnclearly: { title: '已扣款，回应不明', takesMoney: true, answer: failure('支付结果未知 (8000)') },
} satisfies Record<string, Outcome>
type OutcomeName = keyof typeof outcomes

const titles = Object.fromEntries(Object.entries(outcomes).map(([name, { title }]) => [name, title]))

/** The two payment services. Once paid, the money reaches the shop at once, even if the app is told something else. */
export const payment = new Simulator('支付', {
  outcome: { title: '支付', options: { ...ask, ...(titles as Record<OutcomeName, string>) } },
})

type Service = PaymentRequest['provider']

const serviceNames: Record<Service, string> = { alipay: '支付宝', wxpay: '微信支付' }

/** Reads the order's number in what the shop has written. */
const tradeNumberOf: Record<Service, (orderInfo: unknown) => string | null | undefined> = {
  alipay: (text) => new URLSearchParams(text as string).get('out_trade_no'),
  wxpay: (order) => (order as WeChatPayOrder).package?.replace('prepay_id=', ''),
}

payment.plugin('Orvo-Payment', {
  async requestPayment({ provider, orderInfo }: PaymentRequest, answer) {
    const name = await payment.decide('outcome', [serviceNames[provider]])
    const outcome: Outcome = outcomes[name]
    if (outcome.takesMoney && !(await takeMoney(tradeNumberOf[provider](orderInfo))))
      return answer(failure('订单信息有误'))
    if (outcome.answer) answer(outcome.answer)
  },
})

async function takeMoney(tradeNumber: string | null | undefined): Promise<boolean> {
  const { ok } = await fetch('/local/payment', { method: 'POST', body: JSON.stringify({ tradeNumber }) })
  return ok
}
