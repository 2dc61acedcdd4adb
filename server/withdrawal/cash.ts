/*
 * Keeps the cash a counselor receives apart from workload, such as rewards, along with what was
 * withdrawn of it. Income and withdrawals share one list and differ by the sign of the amount and
 * by whether an account is set. The balance is added up from that list on every call, so a change
 * to an entry's status shows at once. cashRecord gives an entry the same shape as a workload
 * withdrawal, so both can appear in the same kind of list.
 */
import { type CashIncomeType, type WithdrawalRecord, withdrawStatus } from '@/api/withdrawal'
import { teamOf } from '../team/data'
import { perOwner } from '../world/collections'
import { daysBefore, timeText } from '../world/times'
import { type Counselor, isNew } from '../world/users'
import { type Account, accountsOf } from './accounts'
import { accountFields, serialNumber, yuan } from './records'

/** Money that came in, or what was withdrawn of it. */
interface CashEntry {
  id: number
  type: CashIncomeType
  title: string
  /** Less than 0 for a withdrawal. */
  cents: number
  at: Date
  /**
   * Stored and changed by hand, unlike the state of a workload withdrawal, which follows from the
   * time.
   */
  status: number
  /**
   * Set for withdrawals only; cashRecord tells the two sorts of entry apart by it.
   */
  account?: Account
  remark: string
}

export const cashOf = perOwner((counselor: Counselor, world): CashEntry[] => {
  if (isNew(counselor)) return []
  const accounts = accountsOf(counselor)
  const alipay = accounts.find(({ kind }) => kind === 2)
  // The defaults describe income that has arrived; withdrawals add an account and, where needed,
  // another status.
  const entry = (type: CashIncomeType, title: string, cents: number, days: number): CashEntry => ({
    id: world.nextId(),
    type,
    title,
    cents,
    at: daysBefore(world.now(), days, 15, 8),
    status: withdrawStatus.paid,
    remark: '',
  })
  // For type 3 the balance is 30 - 20 + 88 = 98 yuan, as the returned 50 does not count. Type 5
  // has entries only for a team's administrator.
  return [
    {
      ...entry(3, '红包提现', -5000, 9),
      account: alipay,
      status: withdrawStatus.returned,
      remark: '支付宝账号与姓名不符',
    },
    entry(3, '控糖挑战红包', 3000, 12),
    { ...entry(3, '红包提现', -2000, 40), account: accounts[0] },
    entry(3, '医师节活动红包', 8800, 45),
    ...(teamOf(counselor)?.isAdmin ? [entry(5, '团队月度奖励', 20_000, 20), entry(5, '团队月度奖励', 18_000, 50)] : []),
  ]
})

/** What is left of one kind of cash; a withdrawal that was returned has taken nothing. */
export const balanceOf = (counselor: Counselor, type: CashIncomeType): number =>
  cashOf(counselor)
    .filter((entry) => entry.type === type && entry.status !== withdrawStatus.returned)
    .reduce((total, { cents }) => total + cents, 0)

/**
 * A status missing here, such as inWork, shows as an empty name.
 */
const stateNames = {
  [withdrawStatus.applied]: '待处理',
  [withdrawStatus.paid]: '已到账',
  [withdrawStatus.returned]: '提现失败',
} as Readonly<Record<number, string>>

export function cashRecord({ id, title, cents, at, status, account, remark }: CashEntry): WithdrawalRecord {
  // The sign comes from the entry itself, so -5000 gives -50.00. No tax is taken from cash, and
  // both totals are the same.
  const amount = yuan(cents)
  // The blank account fields come first so that accountFields, spread last, can replace them.
  // Income has no account and keeps the blanks.
  return {
    ID: id,
    WithdrawOrder: serialNumber(id),
    TaxDeduction: '0.00',
    RealityTotal: amount,
    ApplyTotal: amount,
    ApplyTime: timeText(at),
    WithdrawStatus: status,
    WithdrawStatusName: account ? (stateNames[status] ?? '') : '',
    LastUpdateTime: timeText(at),
    ClassType: account ? '1' : '2',
    ClassName: title,
    PayTime: status === withdrawStatus.paid ? timeText(at) : '',
    Remark: remark,
    ApplyWorkload: 0,
    WorkloadPerMoney: 0,
    Name: '',
    BankAccountName: '',
    BankAccountNumber: '',
    BankName: '',
    IDCard: '',
    BankCode: '',
    WithdrawalBankType: '',
    WithdrawalBankId: 0,
    ...(account && accountFields(account)),
  }
}
