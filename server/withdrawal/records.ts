/*
 * Turns stored withdrawals into the records the app displays, with amounts as text in yuan. The
 * formatting helpers are shared with the cash entries, so both sorts of record look alike. Nothing
 * is changed here, and the same withdrawal gives a different record as time passes.
 */
import type { WithdrawalRecord } from '@/api/withdrawal'
import { withdrawStatus } from '@/api/withdrawal'
import { timeText } from '../world/times'
import type { Account } from './accounts'
import { stateOf, type Withdrawal } from './data'

/**
 * Keeps the sign and always gives two decimals, so -5000 becomes -50.00.
 */
export const yuan = (cents: number): string => (cents / 100).toFixed(2)

/**
 * Pads to 12 digits, so 900041 gives TX000000900041; a longer id is not cut.
 */
export const serialNumber = (id: number): string => `TX${String(id).padStart(12, '0')}`

/** The account in a record, as it was when the money went there. */
export const accountFields = ({ ID, kind, ...account }: Account) => ({
  Name: account.Name,
  BankAccountName: account.BankAccountName,
  BankAccountNumber: account.BankAccountNumber,
  BankName: account.BankName,
  IDCard: account.IDCard,
  BankCode: kind === 2 ? 'Alipay' : '',
  WithdrawalBankType: String(kind),
  WithdrawalBankId: ID,
})

export function recordOf(withdrawal: Withdrawal, now: Date): WithdrawalRecord {
  const { id, kind, workload, cents, taxCents, centsPerUnit, appliedAt, account } = withdrawal
  // since is the moment the current state began; it serves as the last update and, once paid, as
  // the time of payment.
  const { status, name, since } = stateOf(withdrawal, now)
  // A returned withdrawal shows as money coming back, so 110.00 changes from minus to plus.
  const sign = status === withdrawStatus.returned ? '+' : '-'
  // ApplyTotal is the full amount and RealityTotal what remains after tax: 1650.00 with 170.00
  // withheld leaves 1480.00.
  return {
    ID: id,
    WithdrawOrder: serialNumber(id),
    TaxDeduction: yuan(taxCents),
    RealityTotal: `${sign}${yuan(cents - taxCents)}`,
    ApplyTotal: `${sign}${yuan(cents)}`,
    ApplyTime: timeText(appliedAt),
    WithdrawStatus: status,
    WithdrawStatusName: name,
    LastUpdateTime: timeText(since),
    ClassType: kind === 2 ? '55' : '1',
    ClassName: kind === 2 ? '团队工作量提取' : '工作量提取',
    PayTime: status === withdrawStatus.paid ? timeText(since) : '',
    Remark: status === withdrawStatus.returned ? '银行卡号有误，款项被退回' : '',
    ApplyWorkload: workload,
    WorkloadPerMoney: centsPerUnit / 100,
    ...accountFields(account),
  }
}
