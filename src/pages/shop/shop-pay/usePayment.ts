import { onScopeDispose, readonly, ref } from 'vue'
import type { Yuan } from '@/api/shopAnswers'
import { payEndpoints } from '@/api/shopPay'
import { umaAppShopEvent } from '@/common/analytics/eventTables'
import { RequestFailure } from '@/common/failure'
import * as loading from '@/common/loading'
import { postShop } from '@/common/request'
import * as toast from '@/common/toast'
import { useAction } from '@/mixin/useAction'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { Cancelled } from '@/platform/cancelled'
import { DeviceFailure } from '@/platform/media/deviceFailure'
import { useScreen } from '@/platform/page'
import { type PaymentRequest, requestPayment } from '@/platform/payment'
import { onAppShow } from '@/platform/runtime'
import { withoutEntities } from './orderText'
import { usePaymentDoubt } from './paymentDoubt'

export type Provider = PaymentRequest['provider']

/** The shop's numbers for an order of which nothing is to be paid any more. */
const nothingDue = [1001, 24_000]
export const isPaidAlready = (failure: unknown): failure is RequestFailure =>
  failure instanceof RequestFailure && failure.code === 1004 && failure.text === '订单已支付'

/** What is due for an order; null once nothing is. */
export async function amountDue(orderId: string): Promise<Yuan | null> {
  try {
    const due = await postShop(payEndpoints.GetPayOrderInfo, { orderId })
    return Number(due) === 0 ? null : due
  } catch (failure) {
    if (failure instanceof RequestFailure && nothingDue.includes(failure.code ?? 0)) return null
    throw failure
  }
}

const pause = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms))

export const waitsMs = {
  /** The shop may hear of a payment later than the app comes back from it. */
  looks: [0, 1_500, 3_000],
  /** Whoever is back in the app for so long has had his answer, if there is one. */
  answer: 3_000,
  /** A payment that covers the app without hiding it may take this long. */
  payment: 30_000,
}

type Outcome = 'paid' | 'cancelled' | 'silent' | DeviceFailure

/**
 * Pays an order by Alipay or WeChat, once. What the services say is not the last word: after anything but a success the shop
 * is asked whether the money has come, and until that is clear nobody pays again without having been warned.
 */
export function usePayment(orderNumber: string, paySuccess: () => void) {
  const screen = useScreen()
  const doubt = usePaymentDoubt(orderNumber)
  const isPaid = ref(false)

  function settle(): void {
    if (isPaid.value) return
    isPaid.value = true
    doubt.end()
    paySuccess()
  }

  /** Whether the money has come in. */
  async function look(waits = waitsMs.looks): Promise<boolean> {
    for (const ms of waits) {
      await pause(ms)
      if (isPaid.value || !screen.isOpen()) return isPaid.value
      const due = await amountDue(orderNumber).catch(() => undefined)
      if (due === null) return true
    }
    return false
  }
  const lookAgain = (waits?: number[]) => loading.show('正在确认支付结果', look(waits))

  const [checkPayment, isChecking] = useAction(async () => {
    if (await lookAgain()) settle()
    else toast.show('还没有收到付款，请稍后再查询')
  })

  const [pay, isPaying] = useAction(async (provider: Provider) => {
    trigger(umaAppShopEvent[`event_shop_order_pay_method_${provider}`])
    if (doubt.isInDoubt.value && !(await mayPayAgain())) return
    do {
      const orderInfo = await paymentData(provider)
      if (!orderInfo) return
      doubt.begin()
      const outcome = await outcomeOf({ provider, orderInfo })
      if (outcome === 'paid' || (await lookAgain(outcome === 'cancelled' ? [0] : undefined))) return settle()
      if (outcome === 'silent') return
      if (outcome === 'cancelled') doubt.end()
      toast.show(outcome === 'cancelled' ? '取消支付' : outcome.message)
    } while (await wantsToGoOn())
    trigger(umaAppShopEvent.event_shop_order_pay_cancel)
  })

  async function mayPayAgain(): Promise<boolean> {
    if (await lookAgain()) {
      settle()
      return false
    }
    return screen.showModal({
      title: '上一次支付还没有结果',
      content: '如果您已经付款，请不要重复支付，稍后再查询。确定没有付款，要重新支付吗？',
      confirmText: '重新支付',
      danger: true,
    })
  }

  const wantsToGoOn = (): Promise<boolean> =>
    screen.showModal({
      title: '支付失败',
      content: doubt.isInDoubt.value ? '支付出现错误\n如果已经扣款，请不要重复支付，稍后再查询。' : '用户取消',
      confirmText: '继续支付',
      cancelText: '取消支付',
    })

  /** Undefined when the shop says that the order is paid. */
  async function paymentData(provider: Provider): Promise<PaymentRequest['orderInfo'] | undefined> {
    const order = { orderId: orderNumber, isPayAnother: 0, platform: 'APP支付' } as const
    try {
      return provider === 'alipay'
        ? withoutEntities(await postShop(payEndpoints.AlipayTradeAppPay, order))
        : await postShop(payEndpoints.WeChatLoad, order)
    } catch (failure) {
      if (!isPaidAlready(failure)) throw failure
      toast.show(failure.text)
      settle()
      return undefined
    }
  }

  /** A success counts however late it comes. */
  async function outcomeOf(request: PaymentRequest): Promise<Outcome> {
    const answer = requestPayment(request).then(
      (): Outcome => 'paid',
      (failure: unknown): Outcome => {
        if (failure instanceof Cancelled) return 'cancelled'
        if (failure instanceof DeviceFailure && failure.reason !== 'missing') return failure
        doubt.end() // nothing was opened
        throw failure
      },
    )
    const silence = new Promise<Outcome>((resolve) => {
      giveUp = () => resolve('silent')
      setTimeout(giveUp, waitsMs.payment)
    })
    answer.then((outcome) => outcome === 'paid' && settle()).catch(() => {})
    return Promise.race([answer, silence])
  }
  let giveUp = () => {}
  onScopeDispose(onAppShow(() => void pause(waitsMs.answer).then(() => giveUp())))

  return {
    pay,
    isPaying,
    checkPayment,
    isChecking,
    isPaid: readonly(isPaid),
    isInDoubt: readonly(doubt.isInDoubt),
    settle,
  }
}
