import { computed, readonly } from 'vue'
import { isRefused, RequestFailure } from '@/common/failure'
import * as loading from '@/common/loading'
import * as toast from '@/common/toast'
import { useAction } from '@/mixin/useAction'
import { Cancelled } from '@/platform/cancelled'
import { DeviceFailure } from '@/platform/media/deviceFailure'
import { onShow, useScreen } from '@/platform/page'
import { pause } from '@/platform/pause'
import { type PaymentRequest, requestPayment } from '@/platform/payment'
import { onAppShow } from '@/platform/runtime'
import { usePaymentDoubt } from './paymentDoubt'

export const waitsMs = {
  /** The shop may hear of a payment later than the app comes back from it. */
  looks: [0, 1_500, 3_000],
  /** Once the user has been back in the app for so long, no answer of the payment app is expected any more. */
  answer: 3_000,
  /** No answer is awaited longer than this: a payment that only covers the app gives no sign when it closes. */
  payment: 30_000,
}

const confirming = '正在确认支付结果'

const isPaidAlready = (failure: unknown): boolean =>
  failure instanceof RequestFailure && failure.code === 1004 && failure.text === '订单已支付'

interface Order {
  /** Asks the shop whether it has the money. */
  askShop(): Promise<boolean>
  /** Once, when the order turns out to be paid. */
  onPaid(): void
  /** The shop has refused what was asked of it: the order may be closed. */
  onRefused?(): void
}

/** Why Alipay or WeChat says that it has taken no money. Only a cancel is certain. */
export type PaymentFailure = Cancelled | DeviceFailure

/**
 * Takes the payment of an order, once. The order is in doubt from when Alipay or WeChat opens until the shop has the money, or
 * the user has cancelled. Whoever wants to pay it meanwhile is warned first.
 */
export function usePayment(orderNumber: string, { askShop, onPaid, onRefused }: Order) {
  const screen = useScreen()
  const doubt = usePaymentDoubt(orderNumber)
  let isPaid = false

  /** To be called when the shop or the payment service says that the order is paid. */
  function finish(): void {
    if (isPaid) return
    isPaid = true
    onPaid()
  }
  /** To be called when the shop has the money. This also ends the doubt about a payment. */
  function confirmPaid(): void {
    doubt.clear()
    finish()
  }

  /** Every way to pay begins here, one at a time. */
  const [startPaying, isPaying] = useAction(async (pay: () => Promise<unknown>) => {
    if (await mayPay()) await pay()
  })

  /** Whether no earlier payment is in doubt, or the user is sure that they have not made it. */
  async function mayPay(): Promise<boolean> {
    if (!doubt.refresh()) return true
    if (await loading.show(confirming, findPayment())) return false
    return screen.showModal({
      title: '上一次支付还没有结果',
      content: '如果您已经付款，请不要重复支付，稍后再查询。确定没有付款，要重新支付吗？',
      confirmText: '重新支付',
      danger: true,
    })
  }

  /** Asks the shop for the money after each of these waits, until it has it. */
  async function findPayment(waits: readonly number[] = waitsMs.looks): Promise<boolean> {
    for (const ms of waits) {
      await pause(ms)
      if (isPaid || !screen.isOpen()) break
      if (await askShop().catch(() => false)) {
        confirmPaid()
        break
      }
    }
    return isPaid
  }

  /** Passes on what the shop answers. Its refusal may say that the order is paid already, or that it is closed. */
  const learnFrom = <Answer>(asked: Promise<Answer>): Promise<Answer> =>
    asked.catch((failure: unknown) => {
      if (isPaidAlready(failure)) confirmPaid()
      else if (isRefused(failure)) onRefused?.()
      throw failure
    })

  /** Pays by Alipay or WeChat, with what `prepare` gets from the shop. Gives why no money has come, if the service says it. */
  async function charge(
    provider: PaymentRequest['provider'],
    prepare: () => Promise<PaymentRequest['orderInfo']>,
  ): Promise<PaymentFailure | undefined> {
    const orderInfo = await learnFrom(prepare())
    if (isPaid || !screen.isOpen()) return undefined // whoever has given the order up is not asked for money

    const removeAttempt = doubt.addAttempt()
    const answer = answerOf({ provider, orderInfo }, removeAttempt)
    const failure = await Promise.race([answer, silence()])
    if (isPaid) return undefined

    /** What was cancelled has not been paid, but an earlier payment of the same order may have come in. */
    async function findAfterCancel(): Promise<boolean> {
      const isFound = await findPayment([0])
      if (!isFound) removeAttempt()
      return isFound
    }
    // It takes its time to type a password, so a cancel counts however late it comes.
    if (!failure) void answer.then((late) => late instanceof Cancelled && findAfterCancel())
    const isFound = await loading.show(confirming, failure instanceof Cancelled ? findAfterCancel() : findPayment())
    return isFound ? undefined : failure
  }

  /** What the payment service says in the end; nothing if it has the money. */
  const answerOf = (request: PaymentRequest, removeAttempt: () => void): Promise<PaymentFailure | undefined> =>
    requestPayment(request).then(
      (): undefined => {
        doubt.reportPaid()
        finish()
      },
      (failure: unknown): PaymentFailure => {
        if (failure instanceof Cancelled) return failure
        if (failure instanceof DeviceFailure && failure.reason !== 'missing') return failure
        removeAttempt() // nothing was opened
        throw failure
      },
    )

  /** The user asks for the result themselves. They read at once why the shop cannot say it, such as for a closed order. */
  const [checkPayment, isChecking] = useAction(async () => {
    const [, ...laterLooks] = waitsMs.looks
    if (await learnFrom(loading.show(confirming, askShop()))) confirmPaid()
    else if (!(await loading.show(confirming, findPayment(laterLooks)))) toast.show('还没有收到付款，请稍后再查询')
  })

  onShow(doubt.refresh)

  return {
    startPaying,
    mayPay,
    charge,
    learnFrom,
    confirmPaid,
    findPayment,
    checkPayment,
    isInDoubt: readonly(doubt.isInDoubt),
    isBusy: computed(() => isPaying.value || isChecking.value),
  }
}

/** Ends when the payment service will hardly answer any more. */
const silence = (): Promise<undefined> =>
  new Promise((resolve) => {
    const end = () => resolve(undefined)
    setTimeout(end, waitsMs.payment)
    const off = onAppShow(() => {
      off()
      setTimeout(end, waitsMs.answer)
    })
  })
