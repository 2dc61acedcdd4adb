import { onScopeDispose, readonly, ref } from 'vue'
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
  /** Whoever is back in the app for so long has had his answer, if there is one. */
  answer: 3_000,
  /** A payment that covers the app without hiding it may take this long. */
  payment: 30_000,
}

const isPaidAlready = (failure: unknown): failure is RequestFailure =>
  failure instanceof RequestFailure && failure.code === 1004 && failure.text === '订单已支付'

interface Paid {
  /** Asks the shop whether the money has come. */
  isPaid(): Promise<boolean>
  /** Once, when the order turns out to be paid. */
  onPaid(): void
  /** The shop has refused a way to pay: the order may be closed. */
  onRefused?(): void
}

/** How a payment ended; `settled` leaves nothing to do. */
type Outcome = 'settled' | 'cancelled' | 'silent' | DeviceFailure

/**
 * Pays an order by Alipay or WeChat, once. What the services say is not the last word: after anything but a success the shop
 * is asked whether the money has come, and until that is clear nobody pays again without having been warned.
 */
export function usePayment(orderNumber: string, { isPaid: askShop, onPaid, onRefused }: Paid) {
  const screen = useScreen()
  const doubt = usePaymentDoubt(orderNumber)
  const isPaid = ref(false)

  function settle(): void {
    if (isPaid.value) return
    isPaid.value = true
    doubt.end()
    onPaid()
  }

  /** Why the shop has last not said whether the order is paid: it may be closed, or nobody has answered. */
  let unclear: unknown

  /** Ends with whether the money has come in. */
  async function look(waits: readonly number[] = waitsMs.looks): Promise<boolean> {
    for (const ms of waits) {
      await pause(ms)
      if (isPaid.value || !screen.isOpen()) break
      unclear = undefined
      const hasPaid = await askShop().catch((failure: unknown) => {
        unclear = failure
        return false
      })
      if (hasPaid) settle()
    }
    return isPaid.value
  }
  const lookAgain = (waits?: readonly number[]) => loading.show('正在确认支付结果', look(waits))

  const [checkPayment, isChecking] = useAction(async () => {
    if (await lookAgain()) return
    if (unclear) throw unclear
    toast.show('还没有收到付款，请稍后再查询')
  })

  /** No earlier payment is in doubt, or the user knows that he has not made it. To be asked before any way to pay. */
  const mayPay = async (): Promise<boolean> => !doubt.refresh() || (!(await lookAgain()) && (await wantsToPayAgain()))

  /** What the shop answers to a way to pay, whichever it is. It may say that the order is paid: then there is no answer. */
  const unlessPaid = <Answer>(asked: Promise<Answer>): Promise<Answer | undefined> =>
    asked.catch((failure: unknown) => {
      if (isPaidAlready(failure)) {
        toast.show(failure.text)
        settle()
        return undefined
      }
      if (isRefused(failure)) onRefused?.()
      throw failure
    })

  /** `order` asks the shop for what the service wants. `isWarned`: the user knows that an earlier payment is in doubt. */
  async function takePayment(
    provider: PaymentRequest['provider'],
    order: () => Promise<PaymentRequest['orderInfo']>,
    isWarned = false,
  ): Promise<Outcome> {
    if (!isWarned && !(await mayPay())) return 'settled'
    const orderInfo = await unlessPaid(order())
    if (!orderInfo || !screen.isOpen()) return 'settled' // who has given it up is not asked for money

    const takeBack = doubt.begin()
    const outcome = await outcomeOf({ provider, orderInfo }, takeBack)
    if (outcome === 'settled' || (await lookAgain(outcome === 'cancelled' ? [0] : undefined))) return 'settled'
    if (outcome === 'cancelled') takeBack()
    return outcome
  }

  const wantsToPayAgain = (): Promise<boolean> =>
    screen.showModal({
      title: '上一次支付还没有结果',
      content: '如果您已经付款，请不要重复支付，稍后再查询。确定没有付款，要重新支付吗？',
      confirmText: '重新支付',
      danger: true,
    })

  onShow(doubt.refresh)

  let giveUp = () => {}
  onScopeDispose(onAppShow(() => void pause(waitsMs.answer).then(() => giveUp())))

  /** An answer counts however late it comes: it takes its time to type a password. */
  async function outcomeOf(request: PaymentRequest, takeBack: () => void): Promise<Outcome> {
    const answer = requestPayment(request).then(
      (): Outcome => {
        settle()
        return 'settled'
      },
      (failure: unknown): Outcome => {
        if (failure instanceof Cancelled) return 'cancelled'
        if (failure instanceof DeviceFailure && failure.reason !== 'missing') return failure
        takeBack() // nothing was opened
        throw failure
      },
    )
    const silence = new Promise<Outcome>((resolve) => {
      giveUp = () => resolve('silent')
      setTimeout(giveUp, waitsMs.payment)
    })
    const outcome = await Promise.race([answer, silence])
    if (outcome === 'silent')
      void answer.then(async (late) => {
        if (late === 'cancelled' && !(await look([0]))) takeBack()
      })
    return outcome
  }

  return {
    look,
    mayPay,
    unlessPaid,
    takePayment,
    checkPayment,
    isChecking,
    isPaid: readonly(isPaid),
    isInDoubt: readonly(doubt.isInDoubt),
    settle,
  }
}
