import {
  cashIncomeTypes,
  type PayoutAccount,
  payoutAccountKinds,
  type SettlementReference,
  type ShownWithdrawal,
  type WithdrawalReceipt,
  withdrawTypes,
} from '@/api/withdrawal'
import type { WorkloadCategory } from '@/api/workload'
import type { AdminUserId, SsoId } from '@/common/ids'
import { asGiven, flag, json, number, oneOf, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

/** A number or a text, as the server has written it. */
const figure = () => asGiven<number | string>()

/** Left out for the counselor's own workload. */
const withdrawType = optional(oneOf(...withdrawTypes))

const account = { type: oneOf(...payoutAccountKinds) }

/** A counselor's workload, income and withdrawals. */
export const queries = {
  '/pages/doctor/workload/workload-main/workload-main': {
    withdrawType,
    /** 0 for a counselor without a team; looked up where it is left out. */
    teamId: optional(number()),
    /** Not read: the screen asks the server. */
    isGroupAdmin: optional(flag()),
  },
  '/pages/doctor/workload/workload-list/workload-list': { item: json<WorkloadCategory>('categoryid') },
  '/pages/doctor/workload/workload-detail/workload-detail': {
    /** 1: one month of a category, which the last four fields name; 2: what is new this month. */
    type: oneOf(1, 2),
    title: text(),
    count: figure(),
    categoryid: optional(number()),
    actionid: optional(number()),
    year: optional(number()),
    month: optional(number()),
  },
  '/pages/doctor/order/orderList': {
    ssoUserId: optional(asGiven<SsoId>()),
    adminUserId: optional(asGiven<AdminUserId>()),
    patientName: optional(text()),
  },
  '/pages/doctor/income/income-class': { WorkloadTotal: optional(figure()) },
  '/pages/doctor/income/income-workLoad': { info: json<SettlementReference>('month', 'batchNo') },
  /** Only "true" means yes. */
  '/pages/doctor/withdraw/withdraw-index': { isGroupAdmin: optional(text()) },
  '/pages/doctor/withdraw/withdraw-workload': { withdrawType },
  '/pages/doctor/withdraw/withdraw-apply': {
    withdrawType,
    /** How much workload can be withdrawn. */
    workload: optional(number()),
    /** To withdraw cash income, not workload: its kind, and its balance as `amount`. */
    type: optional(oneOf(...cashIncomeTypes)),
    amount: optional(figure()),
  },
  '/pages/doctor/withdraw/withdraw-succeed': { info: json<WithdrawalReceipt>('WithdrawOrder') },
  '/pages/doctor/withdraw/withdraw-record': {
    type: oneOf(...cashIncomeTypes),
    /** The balance to show until a fresh one is there. */
    cash: optional(figure()),
  },
  '/pages/doctor/withdraw/withdraw-detail': { withdrawInfo: json<ShownWithdrawal>('ID') },
  '/pages/doctor/withdraw/withdraw-account-list': account,
  '/pages/doctor/withdraw/withdraw-bank-add': account,
  '/pages/doctor/withdraw/withdraw-bank': {
    /** The kind of account is named by `type` or by `code`. */
    type: optional(account.type),
    code: optional(oneOf('bank', 'alipay', 'wechat')),
    bankInfo: json<PayoutAccount>('ID'),
  },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
