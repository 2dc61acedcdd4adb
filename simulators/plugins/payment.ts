import type { PluginResult } from '@/platform/plugins'
import { ask, failure, Simulator, success } from '../simulator'

const results: Record<'paid' | 'cancelled' | 'failed', PluginResult> = {
  paid: success(),
  cancelled: { code: 'cancel', msg: '用户取消' },
  failed: failure('支付失败'),
}

export const payment = new Simulator('支付', {
  outcome: { title: '支付', options: { ...ask, paid: '支付成功', cancelled: '用户取消', failed: '支付失败' } },
})

payment.plugin('Orvo-Payment', {
  async requestPayment({ provider }: { provider: 'alipay' | 'wxpay' }, answer) {
    answer(results[await payment.decide('outcome', [provider === 'alipay' ? '支付宝' : '微信支付'])])
  },
})
