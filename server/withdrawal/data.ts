/*
 * Works out how much workload a counselor can withdraw, what it is worth and how much tax is
 * withheld, and books the withdrawal. The pool is never stored: it is the settled workload less
 * all withdrawals of that kind that have not come back. States are likewise derived from the time
 * of application, so moving the clock is enough to pay or return a withdrawal. checkWithdrawal
 * computes everything without side effects on the list, and withdraw is the step that adds to it.
 */
import { type WithdrawalKind, withdrawStatus } from '@/api/withdrawal'
import { refusalCode, refuse } from '../core/refuse'
import { teamMembersOf, teamOf } from '../team/data'
import { perOwner } from '../world/collections'
import { daysBefore, readTime, timeText } from '../world/times'
import { type Counselor, worldOf } from '../world/users'
import { sumOf, type Work, workOf } from '../workload/data'
import { type Account, accountsOf, findAccount, isReachable, toBeRead } from './accounts'

/** One withdrawal of workload; its state follows from the time. */
export interface Withdrawal {
  id: number
  kind: WithdrawalKind
  workload: number
  /**
   * The amount before tax; taxCents is the part of it that is withheld.
   */
  cents: number
  taxCents: number
  /**
   * Kept with the withdrawal, so its record does not change if the counselor's rate does.
   */
  centsPerUnit: number
  appliedAt: Date
  /** The account as it was then. */
  account: Account
  /** The counselor has removed the record from the list. The money is paid all the same. */
  isDeleted?: boolean
}

const dayMs = 86_400_000
const inWorkAfterMs = dayMs
const endsAfterMs = 5 * dayMs
/** The share of the other members' workload that a team's administrator gets. */
export const teamShare = 0.2
/**
 * In yuan, while amounts are in cents, so comparisons multiply these by 100.
 */
export const limitsInYuan = { least: 10, most: 5000 }

/** Only a team's administrator withdraws for the team. */
export const centsPerUnitOf = (counselor: Counselor, kind: WithdrawalKind): number =>
  kind === 1 ? 110 : teamOf(counselor)?.isAdmin ? 80 : 0

/**
 * Taking now as a parameter allows asking for the state at a past moment, which the sample data
 * needs. Exactly one day after applying counts as in work, and exactly five days as ended.
 */
export function stateOf({ appliedAt, account }: Withdrawal, now: Date): { status: number; name: string; since: Date } {
  const later = (ms: number) => new Date(appliedAt.getTime() + ms)
  if (now < later(inWorkAfterMs)) return { status: withdrawStatus.applied, name: '待处理', since: appliedAt }
  if (now < later(endsAfterMs)) return { status: withdrawStatus.inWork, name: '处理中', since: later(inWorkAfterMs) }
  return isReachable(account)
    ? { status: withdrawStatus.paid, name: '提取成功', since: later(endsAfterMs) }
    : { status: withdrawStatus.returned, name: '提取失败', since: later(endsAfterMs) }
}

/** What a month has brought in is settled on the 25th of the next. */
export function settledOn({ created_at }: Work): Date {
  // The month in the text starts at 1 but Date.UTC counts from 0, so the same number means the
  // following month. Workload of 2024-03 is settled on 25 April, and that of 2024-12 on 25 January
  // 2025.
  const [year = 0, month = 0] = created_at.split('-').map(Number)
  // The cut drops the milliseconds and the Z, so readTime gets 10:00 as a plain time without a
  // zone.
  return readTime(new Date(Date.UTC(year, month, 25, 10)).toISOString().slice(0, '2024-03-25T10:00:00'.length))
}

export const settledWorkOf = (counselor: Counselor, now = worldOf(counselor).now()): Work[] =>
  workOf(counselor).filter((work) => settledOn(work) <= now)

function settledFor(counselor: Counselor, kind: WithdrawalKind, now: Date): number {
  if (kind === 1) return sumOf(settledWorkOf(counselor, now))
  // Administrators are not paid twice for their own work; it counts only in their kind 1 pool.
  const others = teamMembersOf(counselor).filter((member) => member !== counselor)
  // Rounded down once, after adding up all members, because only whole units can be withdrawn.
  return Math.floor(teamShare * sumOf(others.flatMap((member) => settledWorkOf(member, now))))
}

/** Sample withdrawals, the latest first. The latest is on its way, and one of the others went to a wrong card. */
export const withdrawalsOf = perOwner((counselor: Counselor, world): Withdrawal[] => {
  const withdrawals: Withdrawal[] = []
  const [account] = accountsOf(counselor)
  // A new counselor has no accounts, and so no sample withdrawals either.
  if (!account) return withdrawals
  // A copy whose last digit no longer fits, so stateOf reports it as returned after five days.
  const wrong = { ...account, BankAccountNumber: '6222021234567890123' }
  // Runs from the oldest to the latest, because each amount depends on the withdrawals before it.
  for (const [days, kind, to] of [
    [160, 1, account],
    [95, 1, account],
    [60, 2, account],
    [34, 1, wrong],
    [30, 1, account],
    [2, 1, account],
  ] as const) {
    const appliedAt = daysBefore(world.now(), days, 10, 32)
    const centsPerUnit = centsPerUnitOf(counselor, kind)
    // Takes 60% of what was available on that day: with 1000 settled and 400 taken, 360. It cannot
    // ask poolOf, which needs the very list being built here. The withdrawal of 30 days ago still
    // counts the one to the wrong card as taken, as that was only four days old then.
    const workload = Math.floor(
      (settledFor(counselor, kind, appliedAt) - takenFrom(withdrawals, kind, appliedAt)) * 0.6,
    )
    const cents = workload * centsPerUnit
    // Also skips the team withdrawal of anyone but an administrator, whose rate of 0 makes the
    // amount 0.
    if (cents < limitsInYuan.least * 100) continue
    const { taxCents } = taxOf(withdrawals, cents, appliedAt)
    const id = world.nextId()
    withdrawals.unshift({ id, kind, workload, cents, taxCents, centsPerUnit, appliedAt, account: to })
  }
  return withdrawals
})

const isReturned = (withdrawal: Withdrawal, now: Date): boolean =>
  stateOf(withdrawal, now).status === withdrawStatus.returned

/**
 * Withdrawals still under way count as taken, so the same workload cannot be withdrawn twice while
 * one is pending.
 */
const takenFrom = (withdrawals: readonly Withdrawal[], kind: WithdrawalKind, now: Date): number =>
  withdrawals
    .filter((withdrawal) => withdrawal.kind === kind && !isReturned(withdrawal, now))
    .reduce((total, { workload }) => total + workload, 0)

/** What can be withdrawn now. */
export function poolOf(counselor: Counselor, kind: WithdrawalKind): { workload: number; cents: number } {
  const now = worldOf(counselor).now()
  const workload = settledFor(counselor, kind, now) - takenFrom(withdrawalsOf(counselor), kind, now)
  return { workload, cents: workload * centsPerUnitOf(counselor, kind) }
}

/** The tax on all that is withdrawn in one month, less what was withheld already. */
function taxOf(withdrawals: readonly Withdrawal[], cents: number, now: Date): { totalCents: number; taxCents: number } {
  // Both kinds count towards the month, and so do deleted records. Returned ones drop out together
  // with the tax withheld from them.
  const ofMonth = withdrawals.filter(
    (withdrawal) =>
      timeText(withdrawal.appliedAt).slice(0, 7) === timeText(now).slice(0, 7) && !isReturned(withdrawal, now),
  )
  const totalCents = ofMonth.reduce((total, withdrawal) => total + withdrawal.cents, cents)
  // Up to 4000 yuan a fixed 800 is free of tax, above that a fifth of the total; at 4000 both
  // rules leave 3200 to be taxed.
  const taxed = totalCents <= 400_000 ? Math.max(0, totalCents - 80_000) : totalCents * 0.8
  const withheld = ofMonth.reduce((total, withdrawal) => total + withdrawal.taxCents, 0)
  // If 1650 yuan were withdrawn with 170 withheld, another 550 makes 2200: the tax is 280, of
  // which 110 is still due. The lower bound of 0 matters when an earlier withdrawal came back and
  // more was withheld from the others than is now owed.
  return { totalCents, taxCents: Math.max(0, Math.round(taxed * 0.2) - withheld) }
}

interface Wish {
  kind: WithdrawalKind
  workload: number
  accountId: number | string
}

/** Works out a withdrawal without booking it, and refuses one that is not possible. */
export function checkWithdrawal(
  counselor: Counselor,
  { kind, workload, accountId }: Wish,
): Omit<Withdrawal, 'id'> & {
  /**
   * The total of the month including this withdrawal, for display before applying.
   */
  totalCents: number
} {
  const refused = (text: string) => refuse(refusalCode.refused, text)
  const account = findAccount(counselor, accountId)
  if (account.kind !== 1) refuse(toBeRead, '工作量仅支持提现到银行卡')
  // Text that is no number arrives here as NaN, and empty text as 0; both are refused.
  if (!Number.isInteger(workload) || workload <= 0) refused('提取工作量不正确')
  if (workload > poolOf(counselor, kind).workload) refused('可提取工作量不足')
  const centsPerUnit = centsPerUnitOf(counselor, kind)
  const cents = workload * centsPerUnit
  // The limit applies to one withdrawal, not to the month. At 110 cents, 4545 units make 4999.50
  // yuan and pass, while 4546 do not.
  if (cents > limitsInYuan.most * 100) refused(`单次提取金额最多${limitsInYuan.most}元`)
  // For kind 1 the least is 10 units, as 9 come to only 9.90 yuan.
  if (cents < limitsInYuan.least * 100) refused(`单次提取金额最少${limitsInYuan.least}元`)
  const appliedAt = worldOf(counselor).now()
  // The account is copied because changeAccount edits the stored object in place, which would
  // otherwise rewrite old records and could turn a returned payment into a paid one.
  return {
    kind,
    workload,
    cents,
    centsPerUnit,
    appliedAt,
    account: { ...account },
    ...taxOf(withdrawalsOf(counselor), cents, appliedAt),
  }
}

export function withdraw(counselor: Counselor, wish: Wish): Withdrawal {
  // Checks again by itself, so callers cannot book an impossible withdrawal. The id is drawn only
  // after the check has passed.
  const withdrawal = { ...checkWithdrawal(counselor, wish), id: worldOf(counselor).nextId() }
  // Goes to the front, because readers take the first element as the latest.
  withdrawalsOf(counselor).unshift(withdrawal)
  return withdrawal
}
