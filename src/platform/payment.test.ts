/*
 * Checks how each answer of the payment plug-in settles the promise: success resolves, a cancel
 * mark rejects with `Cancelled`, and other answers or a missing plug-in reject with a reason.
 */
import { afterEach, expect, it } from 'vitest'
import { Cancelled } from './cancelled'
import { requestPayment } from './payment'
import { type PluginResult, providePlugin } from './plugins'

/**
 * Does nothing until answerWith() replaces it; the last test needs the plug-in of the earlier ones
 * removed.
 */
let remove = () => {}
afterEach(() => remove())

function answerWith(result: PluginResult) {
  const asked: object[] = []
  remove = providePlugin('Orvo-Payment', {
    requestPayment(request, callback) {
      asked.push(request)
      callback(result)
    },
  })
  return asked
}

it('hands the order over unchanged and ends when the provider reports success', async () => {
  const asked = answerWith({ code: 'success' })
  const request = { provider: 'wxpay', orderInfo: { timeStamp: '1', paySign: 'x', signType: 'MD5' } } as const
  await requestPayment(request)
  expect(asked).toEqual([request])
})

// Code and message are searched together, so 62001 counts in either place, and "fail errCode: -2"
// matches by its -2.
it.each([
  { code: 'cancel' },
  { code: 'fail', msg: '[payment支付宝:62001]用户取消' },
  { code: 'fail', msg: 'errCode: -2' },
  { code: '62001' },
])('takes %o for a user who has backed out', async (result) => {
  answerWith(result)
  await expect(requestPayment({ provider: 'alipay', orderInfo: 'a=1' })).rejects.toBeInstanceOf(Cancelled)
})

it('tells why a payment has failed', async () => {
  answerWith({ code: '8000', msg: '支付结果未知' })
  await expect(requestPayment({ provider: 'alipay', orderInfo: 'a=1' })).rejects.toMatchObject({
    reason: 'failed',
    message: '支付结果未知',
  })
})

// The error is thrown inside the promise's executor, so it arrives as a rejection.
it('never counts as paid where no payment plug-in exists', async () => {
  await expect(requestPayment({ provider: 'alipay', orderInfo: 'a=1' })).rejects.toMatchObject({ reason: 'missing' })
})
