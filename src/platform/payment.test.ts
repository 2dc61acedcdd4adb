import { afterEach, expect, it } from 'vitest'
import { Cancelled } from './cancelled'
import { requestPayment } from './payment'
import { type PluginResult, providePlugin } from './plugins'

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

it('tells a user who backed out from a payment that failed', async () => {
  answerWith({ code: 'cancel' })
  await expect(requestPayment({ provider: 'alipay', orderInfo: 'a=1' })).rejects.toBeInstanceOf(Cancelled)
  remove()
  answerWith({ code: '62001', msg: 'errCode 62001' })
  await expect(requestPayment({ provider: 'alipay', orderInfo: 'a=1' })).rejects.toMatchObject({
    reason: 'failed',
    message: 'errCode 62001',
  })
})

it('never counts as paid where no payment plug-in exists', async () => {
  await expect(requestPayment({ provider: 'alipay', orderInfo: 'a=1' })).rejects.toMatchObject({ reason: 'missing' })
})
