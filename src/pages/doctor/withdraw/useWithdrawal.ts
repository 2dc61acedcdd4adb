/*
 * Leads a withdrawal from typed workload to its receipt. sendMobile asks for a code,
 * confirmWithdraw fixes what is to be sent as a quote, and taxDeductionConfirm books exactly that
 * quote. Before its own request, each of them lets isBooked settle whether an earlier withdrawal
 * without an answer was booked after all; if so, that receipt is shown and the step ends. Both
 * this way and a plain success end in finish, which puts the receipt in place of the form.
 */
import { computed, ref, shallowRef } from 'vue'
import {
  type PayoutAccount,
  type TaxDeductionQuote,
  type WithdrawalReceipt,
  withdrawalEndpoints,
  withdrawalKindOf,
  type WithdrawType,
} from '@/api/withdrawal'
import { umaAppDoctorEvent, umaAppWorkloadEvent } from '@/common/analytics/eventTables'
import { getCurrentServerDay } from '@/common/dateFormat'
import { events } from '@/common/events'
import { networkProblem } from '@/common/failure'
import * as loading from '@/common/loading'
import { asUser } from '@/common/loginUtil'
import { getStore } from '@/common/request'
import { checkEmpty, getPhone } from '@/common/storage'
import * as toast from '@/common/toast'
import { useCountDown } from '@/components/common/form/useCountDown'
import { useForm } from '@/components/common/form/useForm'
import { useAction } from '@/mixin/useAction'
import { useLoaded } from '@/mixin/useLoaded'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen } from '@/platform/page'
import { expectedAmount, passedLimit } from './amounts'
import { showLongRefusal } from './longRefusal'
import { type Order, useBooking, withdrawalsLike } from './useBooking'
import { usePayoutAccount } from './usePayoutAccount'

/** The withdrawal that the counselor confirms. Exactly this is sent. */
export interface Quote {
  order: Order
  account: PayoutAccount
  /**
   * Before tax, and worked out with the ratio that was loaded anew for this confirmation.
   */
  amount: string
  tax: TaxDeductionQuote
}

/** The receipt as far as it is known before the store answers. */
const detailsOf = ({ order, account, amount, tax }: Quote): Partial<WithdrawalReceipt> => ({
  Workload: order.workload,
  WithdrawalAmount: amount,
  TaxDeduction: tax.currTaxDeduction,
  BankName: account.BankName,
  BankAccountNumber: account.BankAccountNumber.slice(-4),
  ApplyTime: getCurrentServerDay('yyyy-MM-dd hh:mm:ss'),
})

/** Turns settled workload into money; `most` is how much workload there is. */
export function useWithdrawal(most: number, withdrawType: WithdrawType | undefined) {
  const type = withdrawalKindOf(withdrawType)
  const screen = useScreen()
  const { accounts, account } = usePayoutAccount()
  const countDown = useCountDown()
  const booking = useBooking()

  const workload = ref('')
  const phoneCode = ref('')
  const isPhoneCodeShow = ref(false)
  // Present while the last confirmation is being asked for. Sending empties it first.
  const quote = shallowRef<Quote>()

  /** The ratio of workload to money, and the limits. Without them the amount is unknown. */
  const terms = useLoaded(
    asUser(async () => {
      // The settings come as a list, of which the first entry counts. If the list is empty,
      // settings is undefined and spreading it adds nothing; passedLimit then finds no number to
      // compare with and reports no broken limit.
      const [[settings], { WorkloadPerMoney }] = await Promise.all([
        getStore(withdrawalEndpoints.WithdrawalSet),
        getStore(withdrawalEndpoints.GetWithdrawRatio, { type }),
      ])
      return { ...settings, WorkloadPerMoney }
    }),
  )
  // At 1.1 yuan per unit, 100 units give 110.00. Until the ratio is loaded 0 stands in for it, and
  // the check of the workload refuses an amount of 0.
  const amountOf = (units: string) => expectedAmount(units, terms.data?.WorkloadPerMoney ?? 0)
  const amount = computed(() => amountOf(workload.value))
  const limit = computed(() => terms.data && passedLimit(amount.value, terms.data))

  const { faults, check } = useForm({
    account: () => !account.value && '请填写到账方式',
    workload: () => {
      // Written as a negation so that text which is no number is caught too: it becomes NaN, which
      // is neither above 0 nor at most 0.
      if (!(Number(workload.value) > 0)) return '请填写要提取的工作量'
      if (Number(workload.value) > most) return '提取工作量不能大于最多可提取工作量'
      // Where a lower limit is set, an amount of 0 already breaks it. The last test is for a ratio
      // of 0 without such a limit.
      return limitFault() || (!Number(amount.value) && '当前兑换比例为0，暂时不能提取')
    },
    code: () => !phoneCode.value && '请填写手机验证码',
  })

  const limitFault = () =>
    limit.value
    && {
      most: `单次提取金额最多${terms.data?.MaxWithdrawal}元`,
      least: `单次提取金额最少${terms.data?.MinWithdrawal}元`,
    }[limit.value]

  function enter(text: string): void {
    workload.value = text
    isPhoneCodeShow.value = true
  }

  // The computed limit is worked out anew when it is read, so limitFault already judges the
  // workload set one line earlier.
  function withdrawAll(): void {
    workload.value = most ? String(most) : ''
    const fault = limitFault()
    if (fault) toast.show(fault)
    else isPhoneCodeShow.value = true
  }

  // What is asked for is put together before the first wait, so typing during the lookup does not
  // change it.
  const [sendMobile] = useAction(async () => {
    if (!check('account', 'workload') || !account.value) return
    if (checkEmpty(getPhone())) return toast.show('请先绑定手机号')
    const asked = { wbId: account.value.ID, workload: workload.value, type }
    // If the lookup itself fails, it throws, and no code is requested while the doubt remains.
    if (await isBooked()) return
    trigger(umaAppDoctorEvent.cash_out_prepare)
    // The countdown starts on success alone. Both handlers sit in one then, so an error from
    // starting the countdown is not taken for a refusal of the store.
    await loading
      .show('发送中', getStore(withdrawalEndpoints.SendMobileV2, asked))
      .then(countDown.startCountDown, (failure) => showLongRefusal(screen, failure))
  })

  // Books nothing yet. The account, workload and code are copied before the first wait, so the
  // quote is made of what stood in the form at the tap.
  const [confirmWithdraw, isConfirming] = useAction(async () => {
    if (!check() || !account.value) return
    const chosen = account.value
    const asked = { workload: workload.value, bankId: chosen.ID, type }
    const code = phoneCode.value
    if (await isBooked()) return
    trigger(umaAppWorkloadEvent.event_workload_apply_confirm)
    const [areFresh, tax, alike] = await loading.show(
      '加载中',
      Promise.all([terms.reload(), getStore(withdrawalEndpoints.GetCurrTaxDeductionV2, asked), withdrawalsLike(asked)]),
    )
    // With an old ratio the counselor might confirm an amount that the store would not pay.
    if (!areFresh) return toast.show(terms.refusal || networkProblem)
    if (!check()) return // the ratio or the limits may have changed since the screen was opened
    // Suppose 100 units were withdrawn before under id 7: then alike is ['7'], and a later lookup
    // for 100 units skips that record and takes one with another id as the new one.
    const order = { ...asked, code, alike: alike.map(({ ID }) => String(ID)) }
    quote.value = { order, account: chosen, amount: amountOf(asked.workload), tax }
  })

  const [taxDeductionConfirm, isSending] = useAction(async () => {
    const confirmed = quote.value
    // Emptied before the first wait, so a second tap finds no quote and sends nothing.
    quote.value = undefined
    // Asks again even after a lookup in vain, if that was at most ten minutes ago, since a slow
    // store may have booked the withdrawal meanwhile.
    if (!confirmed || (await isBooked())) return
    trigger(umaAppDoctorEvent.cash_out)
    try {
      const receipt = await loading.show('发送中', booking.book(confirmed.order, detailsOf(confirmed)))
      trigger(umaAppWorkloadEvent.event_workload_apply_success)
      await finish(receipt)
    } catch (failure) {
      if (booking.isInDoubt.value) events.emit('EVENT_WORKLOAD_CHANGE', {}) // the lists may show it already
      throw failure
    }
  })

  /** After a lost answer: finds out whether the store has booked that withdrawal. If so, nothing else may be sent. */
  async function isBooked(): Promise<boolean> {
    // Without a doubt the store is not asked, and the step goes on at once.
    if (!booking.mayBeBooked()) return false
    const receipt = await loading.show('查询中', booking.look())
    if (receipt) await finish(receipt)
    return !!receipt
  }

  const [lookAgain] = useAction(async () => {
    if (!(await isBooked())) toast.show('没有查到上次的申请，可以重新提取')
  })

  /**
   * Shows the receipt in place of the form. If the user has opened another screen meanwhile, this waits for their
   * return: they must not find a form that is ready to be sent again.
   */
  async function finish(info: WithdrawalReceipt): Promise<void> {
    // Sent before the wait below, so the lists are brought up to date even while the user is on
    // another screen.
    events.emit('EVENT_WORKLOAD_CHANGE', {})
    if (!screen.isOnTop()) toast.show('提现申请已提交')
    const endTurn = await screen.takeTurn()
    screen.redirect('/pages/doctor/withdraw/withdraw-succeed', { info })
    endTurn()
  }

  return {
    accounts,
    account,
    terms,
    workload,
    amount,
    limit,
    phoneCode,
    isPhoneCodeShow,
    ...countDown,
    faults,
    quote,
    isBusy: computed(() => isConfirming.value || isSending.value),
    isInDoubt: booking.isInDoubt,
    enter,
    withdrawAll,
    sendMobile,
    confirmWithdraw,
    taxDeductionConfirm,
    lookAgain,
  }
}
