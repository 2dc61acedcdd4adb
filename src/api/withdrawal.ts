import { endpoint } from '@/common/endpoint'
import { codes, idOf, isRow, numberOf, type Row, rowOf, rowsOf, texts } from './answers'
import type { Yuan } from './priceUtil'
import type { Figure } from './workload'

/** What is withdrawn: the counselor's own workload, or the team's. */
export const withdrawTypes = ['personalWithdraw', 'groupWithdraw'] as const
export type WithdrawType = (typeof withdrawTypes)[number]

/** How the store's requests write a `WithdrawType`: 1 the counselor's own workload, 2 the team's. */
export type WithdrawalKind = 1 | 2
export const withdrawalKindOf = (type: WithdrawType | undefined): WithdrawalKind => (type === 'groupWithdraw' ? 2 : 1)

/** 1 a bank card, 2 Alipay, 3 WeChat. */
export const payoutAccountKinds = [1, 2, 3] as const
export type PayoutAccountKind = (typeof payoutAccountKinds)[number]

/** Income that is no workload: 3 red packets of activities, 4 live lessons, 5 the team. */
export const cashIncomeTypes = [3, 4, 5] as const
export type CashIncomeType = (typeof cashIncomeTypes)[number]

/** An id of the store server, passed on as it came. */
export type StoreId = number | string

/**
 * An account to which a counselor's money is paid. It holds personal data, which may never get into logs, analytics or the
 * phone's storage.
 */
export interface PayoutAccount {
  ID: StoreId
  /** The payee. */
  Name: string
  /** The number of a bank card, or the account at Alipay. */
  BankAccountNumber: string
  /** The branch of a bank, or "支付宝". */
  BankName: string
  /** The account's name, shown beside the masked number. */
  BankAccountName?: string
  BankLogo?: string
  IDCard: string
  Mobile?: string
  /** 1: the default account. */
  IsDefault?: number
  /** Why a review has failed. */
  Remark?: string
  /** The returned withdrawal for which the counselor corrects this account. */
  withdrawalId?: StoreId
}

interface AccountBody {
  bankAccountNumber: string
  bankName: string
  name: string
  idCard: string
  mobile: string
}

/** `WithdrawStatus` of a withdrawal; 1 and 2 are in work. */
export const withdrawStatus = { applied: 1, inWork: 2, paid: 3, returned: -1 } as const

/** One withdrawal, or one entry of cash, as the store server lists it. Money is in yuan. */
export interface WithdrawalRecord {
  ID: StoreId
  /** The serial number. */
  WithdrawOrder: string
  TaxDeduction: Yuan
  /** What is paid out; it may begin with "+" or "-". */
  RealityTotal: string
  /** What was applied for, with its sign. */
  ApplyTotal: Yuan
  ApplyTime: string
  /** See `withdrawStatus`. */
  WithdrawStatus: number
  WithdrawStatusName: string
  /** When its state changed last. */
  LastUpdateTime: string
  /** "55": a team's workload; "2": an entry shown by its `RealityTotal`. */
  ClassType: string
  ClassName: string
  PayTime: string
  /** Why it was returned. */
  Remark: string
  /** 0 for an entry without workload. */
  ApplyWorkload: Figure
  WorkloadPerMoney: Yuan
  /** The account as it was then. */
  Name: string
  BankAccountName: string
  BankAccountNumber: string
  BankName: string
  IDCard: string
  /** "Alipay" for an account there. */
  BankCode: string
  /** See `PayoutAccountKind`; a text. */
  WithdrawalBankType: string
  WithdrawalBankId: StoreId
}

/** What the page of one withdrawal gets. It does not show who the payee is. */
export type ShownWithdrawal = Omit<WithdrawalRecord, 'Name' | 'IDCard'>

/** Limits of one withdrawal in yuan; "0" for none. */
export interface WithdrawalSettings {
  MinWithdrawal: string
  MaxWithdrawal: string
  /** A text with line feeds. */
  WithdrawalExplain: string
}

export interface TaxDeductionQuote {
  /** What is withheld from this withdrawal. */
  currTaxDeduction: number
  /** All that is withdrawn this month, this withdrawal included; it only explains the tax. */
  applyTotal: number | undefined
}

/** What the store server has booked. */
export interface WithdrawalReceipt {
  Workload: Figure
  WithdrawalAmount: Yuan
  TaxDeduction: Yuan
  BankName: string
  /** The last digits. */
  BankAccountNumber: string
  WithdrawOrder: string
  ApplyTime: string
}

/** What waits for the counselor, in yuan; empty for what is not known. */
export interface IncomeOverview {
  ALLCash: Yuan
  /** From workload. */
  Cash: Yuan
  /** From red packets of activities. */
  CashAction: Yuan
  CashLive: Yuan
  CashTeam: Yuan
  /** All workload that was ever settled, in its own units. */
  WorkloadTotal: Figure
}

/** The workload that can be withdrawn now. */
interface WorkloadBalance {
  Workload: number
  /** What it is worth, in yuan. */
  Money: number | undefined
}

/** 1 monthly settlements, 3 other workload. */
export type SettlementClass = 1 | 3

export interface WorkloadSettlement {
  Month: string
  BatchNo: string
  Workload: Figure
  CreateDate: string
  /** The title of other workload. */
  ClassName: string
}

/** One settlement of workload, whose orders are listed. */
export interface SettlementReference {
  workload: Figure
  month: string
  batchNo: string
}

/** An order that has brought in workload. */
export interface SettledOrderWorkload {
  OrderID: string
  StatusName: string
  ProImg: string
  ProductName: string
  /** What was paid, in yuan. */
  ProductAmount: Yuan
  /** The workload. */
  NumberPens: Figure
  userName: string
  CreateOrderDate: string
}

/** Reads a number that money is calculated with. Throws if the store has sent none. */
function figureOf(value: unknown): number {
  const figure = numberOf(value)
  if (figure === undefined) throw new Error('The store has sent no figure')
  return figure
}

function readAccount(row: Row): PayoutAccount {
  return {
    ID: idOf(row.ID),
    ...texts(row, 'Name', 'BankAccountNumber', 'BankName', 'BankAccountName', 'BankLogo', 'IDCard', 'Mobile', 'Remark'),
    ...codes(row, 'IsDefault'),
  }
}

/** Leaves out accounts without an id, since the store would not know to which one it should pay. */
const readAccounts = (answer: unknown): PayoutAccount[] => rowsOf(answer).map(readAccount).filter(hasId)

/** False for 0 and the empty text. Nobody may send them as an id: the store may take them for "all". */
export const hasId = ({ ID }: { ID: StoreId }): boolean => !['', '0'].includes(String(ID))

const readRecords = (answer: unknown): WithdrawalRecord[] =>
  rowsOf(answer).map((row) => ({
    ID: idOf(row.ID),
    WithdrawalBankId: idOf(row.WithdrawalBankId),
    ...codes(row, 'WithdrawStatus'),
    ...texts(row, 'WithdrawOrder', 'TaxDeduction', 'RealityTotal', 'ApplyTotal', 'ApplyTime', 'WithdrawStatusName'),
    ...texts(row, 'LastUpdateTime', 'ClassType', 'ClassName', 'PayTime', 'Remark', 'ApplyWorkload', 'WorkloadPerMoney'),
    ...texts(row, 'Name', 'BankAccountName', 'BankAccountNumber', 'BankName', 'IDCard', 'BankCode'),
    ...texts(row, 'WithdrawalBankType'),
  }))

function readOverview(answer: unknown): [IncomeOverview] {
  const [row = {}] = rowsOf(answer)
  return [texts(row, 'ALLCash', 'Cash', 'CashAction', 'CashLive', 'CashTeam', 'WorkloadTotal')]
}

/** If the store has no settings, nothing is limited. */
function readSettings(answer: unknown): [WithdrawalSettings] {
  const [row = {}] = rowsOf(answer)
  return [texts(row, 'MinWithdrawal', 'MaxWithdrawal', 'WithdrawalExplain')]
}

/** Never throws: the money is already on its way, so an odd answer must not look like a failure. */
const readReceipt = (answer: unknown): WithdrawalReceipt => ({
  ...texts(isRow(answer) ? answer : {}, 'Workload', 'WithdrawalAmount', 'TaxDeduction', 'BankName'),
  ...texts(isRow(answer) ? answer : {}, 'BankAccountNumber', 'WithdrawOrder', 'ApplyTime'),
})

interface OfKind {
  type: WithdrawalKind
}

/**
 * Withdrawals, income and payout accounts, all on the store server. If the answer is a list for a single record, the first
 * one counts.
 */
export const withdrawalEndpoints = {
  WithdrawalSet: endpoint.getStore<void, [WithdrawalSettings]>('/Withdrawal/GetWithdrawalSet', readSettings),
  /** Yuan for one unit of workload. 0: nothing of this kind can be withdrawn. */
  GetWithdrawRatio: endpoint.getStore<OfKind, { WorkloadPerMoney: number }>(
    '/V2/Withdrawal/GetWithdrawRatio',
    (answer) => ({ WorkloadPerMoney: figureOf(rowOf(answer).WorkloadPerMoney) }),
  ),
  GetWorkload: endpoint.getStore<OfKind, WorkloadBalance>('/Workload/GetWorkload', (answer) => {
    const { Workload, Money } = rowOf(answer)
    return { Workload: figureOf(Workload), Money: numberOf(Money) }
  }),
  /** Sends the code that a withdrawal needs. */
  SendMobileV2: endpoint.getStore<OfKind & { wbId: StoreId; workload: string }>('/V2/Withdrawal/SendMobile'),
  GetCurrTaxDeductionV2: endpoint.getStore<OfKind & { workload: string; bankId: StoreId }, TaxDeductionQuote>(
    '/V2.1/Withdrawal/GetCurrTaxDeduction',
    (answer) => {
      const { currTaxDeduction, applyTotal } = rowOf(answer)
      return { currTaxDeduction: figureOf(currTaxDeduction), applyTotal: numberOf(applyTotal) }
    },
  ),
  /** Books the withdrawal. */
  AddWithdrawalWorkloadV2: endpoint.postStore<
    OfKind & { bankId: StoreId; workload: string; code: string },
    WithdrawalReceipt
  >('/V2/Withdrawal/AddWithdrawalWorkload', readReceipt),
  /** Withdrawals of workload by `withdrawType`, or the entries of one kind of cash by `type`. */
  GetWithdrawalList: endpoint.getStore<
    { withdrawType: WithdrawalKind; page: number; pageSize: number } | { type: CashIncomeType },
    WithdrawalRecord[]
  >('/Withdrawal/GetWithdrawalList', readRecords),
  /** An empty id deletes every record. */
  DeleteAllWithdrawal: endpoint.postStore<{ withdrawalId: StoreId }>('/Withdrawal/DeleteAllWithdrawal'),

  GetAdminUserWorkload: endpoint.getStore<void, [IncomeOverview]>('/Withdrawal/GetAdminUserWorkload', readOverview),
  GetTransferWorkload: endpoint.getStore<{ classType: SettlementClass }, WorkloadSettlement[]>(
    '/Withdrawal/GetTransferWorkload',
    (answer) => rowsOf(answer).map((row) => texts(row, 'Month', 'BatchNo', 'Workload', 'CreateDate', 'ClassName')),
  ),
  /** `page` counts from 1; the server knows how long a page is. */
  GetTransferOrderWorkload: endpoint.getStore<{ batchNo: string; page: number }, SettledOrderWorkload[]>(
    '/Withdrawal/GetTransferOrderWorkload',
    (answer) =>
      rowsOf(answer).map((row) => ({
        ...texts(row, 'OrderID', 'StatusName', 'ProImg', 'ProductName', 'ProductAmount', 'NumberPens'),
        ...texts(row, 'userName', 'CreateOrderDate'),
      })),
  ),

  /** The accounts among which a withdrawal chooses. */
  GetAdminUserBank: endpoint.getStore<{ type: 'ALL' }, PayoutAccount[]>('/Withdrawal/GetAdminUserBank', readAccounts),
  GetWithdrawalBankList: endpoint.getStore<{ bankType: PayoutAccountKind }, PayoutAccount[]>(
    '/WithdrawalBank/GetWithdrawalBankList',
    readAccounts,
  ),
  AddAdminUserBank: endpoint.postStore<AccountBody, PayoutAccount>('/WithdrawalBank/AddAdminUserBank', (answer) =>
    readAccount(isRow(answer) ? answer : {}),
  ),
  UpdateAdminUserBank: endpoint.postStore<AccountBody & { wbId: StoreId; withdrawalId?: StoreId }>(
    '/Withdrawal/UpdateAdminUserBank',
  ),
  DeleteWithdrawalBank: endpoint.postStore<{ withdrawalBankId: StoreId }>('/WithdrawalBank/DeleteWithdrawalBank'),
}

declare module '@/common/events' {
  interface AppEvents {
    /** The counselor has withdrawn workload, so balances and lists are out of date. */
    EVENT_WORKLOAD_CHANGE: NoPayload
    /** The record of one withdrawal was deleted. */
    EVENT_WORKLOAD_DELETE_SUCCESS: NoPayload
    /** An account was picked for the withdrawal. */
    EVENT_SELECT_BANK: PayoutAccount
    /** An account was added or changed. */
    EVENT_SAVE_USE_BANK: NoPayload
    /** An account was deleted. */
    EVENT_BANK_CHANGE: Pick<PayoutAccount, 'ID'>
  }
}
