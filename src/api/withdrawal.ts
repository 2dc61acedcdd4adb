/** What is withdrawn: a counselor's own workload, or that of his team. */
export const withdrawTypes = ['personalWithdraw', 'groupWithdraw'] as const
export type WithdrawType = (typeof withdrawTypes)[number]

/** 1 a bank card, 2 Alipay, 3 WeChat. */
export const payoutAccountKinds = [1, 2, 3] as const
export type PayoutAccountKind = (typeof payoutAccountKinds)[number]

/** Income that is no workload: 3 red packets of activities, 4 live lessons, 5 the team. */
export const cashIncomeTypes = [3, 4, 5] as const
export type CashIncomeType = (typeof cashIncomeTypes)[number]

/** To which a counselor's money goes. */
export interface PayoutAccount {
  ID: number
  /** The payee. */
  Name: string
  /** The number of a bank card, or the account at Alipay. */
  BankAccountNumber: string
  /** The branch of a bank, or "支付宝". */
  BankName: string
  BankAccountName?: string
  BankLogo?: string
  IDCard: string
  Mobile?: string
  /** 1: the default account. */
  IsDefault?: number
  /** Why a review has failed. */
  Remark?: string
  /** The withdrawal that came back, whose account is corrected. */
  withdrawalId?: number
}

/** One withdrawal, or one entry of cash, as the store server lists it. Money is in yuan. */
export interface WithdrawalRecord {
  ID: number
  /** The serial number. */
  WithdrawOrder: string
  TaxDeduction: number | string
  /** What is paid out; it may begin with "+" or "-". */
  RealityTotal: string
  ApplyTotal: number | string
  ApplyTime: string
  /** 1 and 2: in work, 3: paid, -1: returned. */
  WithdrawStatus: number
  WithdrawStatusName: string
  LastUpdateTime: string
  /** "55": a team's workload; 2: an entry shown by its `RealityTotal`. */
  ClassType: number | string
  ClassName: string
  PayTime: string
  /** Why it was returned. */
  Remark: string
  /** 0 for an entry without workload. */
  ApplyWorkload: number
  WorkloadPerMoney: number | string
  Name: string
  BankAccountName: string
  BankAccountNumber: string
  BankName: string
  IDCard: string
  /** "Alipay" for an account there. */
  BankCode: string
  WithdrawalBankType: string
  WithdrawalBankId: number
}

/** What the store server has booked. */
export interface WithdrawalReceipt {
  Workload: number | string
  WithdrawalAmount: number | string
  TaxDeduction: number | string
  BankName: string
  /** The last digits. */
  BankAccountNumber: string
  WithdrawOrder: string
  ApplyTime: string
}

/** One settlement of workload, whose orders are listed. */
export interface SettlementReference {
  workload: number | string
  month: string
  batchNo: string
}
