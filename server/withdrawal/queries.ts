/*
 * Supplies the query values with which the withdrawal and income pages can be opened on their own.
 * Most are read from the signed-in counselor's data at the time of asking, so a page opens on a
 * record, batch or account that exists. Where there is none, the query is undefined.
 */
import type { SampleQueries } from '../control/screenAnswers'
import { teamOf } from '../team/data'
import { isNew, type User } from '../world/users'
import type { World } from '../world/world'
import { sumOf } from '../workload/data'
import { accountsOf } from './accounts'
import { poolOf, settledWorkOf, withdrawalsOf } from './data'
import { recordOf } from './records'
import { settlementsOf } from './settlements'

/**
 * Wraps a query so that it runs only for a signed-in counselor with sample data; a visitor,
 * another role or a new counselor gets undefined. The Extract type lets the inner function use the
 * counselor without checking the role again.
 */
const ofCounselor =
  <Query>(query: (counselor: Extract<User, { role: '1' }>, world: World) => Query) =>
  (user: User | undefined, world: World): Query | undefined =>
    user?.role === '1' && !isNew(user) ? query(user, world) : undefined

/**
 * The success page shows fixed figures that agree with each other: 1500 units at 1.10 make
 * 1650.00, and the tax is (1650 - 800) * 0.2 = 170.00. The two account pages that need only a type
 * are left unwrapped and open for any user.
 */
const queries: SampleQueries = {
  '/pages/doctor/withdraw/withdraw-index': ofCounselor((counselor) => ({
    isGroupAdmin: String(!!teamOf(counselor)?.isAdmin),
  })),
  '/pages/doctor/withdraw/withdraw-apply': ofCounselor((counselor) => ({
    workload: poolOf(counselor, 1).workload,
    withdrawType: 'personalWithdraw',
  })),
  '/pages/doctor/withdraw/withdraw-succeed': ofCounselor(() => ({
    info: {
      Workload: 1500,
      WithdrawalAmount: '1650.00',
      TaxDeduction: '170.00',
      BankName: '榕江银行广州天河支行',
      BankAccountNumber: '0128',
      WithdrawOrder: 'TX000000900041',
      ApplyTime: '2024-09-12 10:32:00',
    },
  })),
  '/pages/doctor/withdraw/withdraw-detail': ofCounselor((counselor, world) => {
    const [latest] = withdrawalsOf(counselor)
    // The record is built with the world's clock, so the page shows the state the withdrawal has
    // at that moment.
    return latest && { withdrawInfo: recordOf(latest, world.now()) }
  }),
  '/pages/doctor/income/income-class': ofCounselor((counselor) => ({
    WorkloadTotal: sumOf(settledWorkOf(counselor)),
  })),
  '/pages/doctor/income/income-workLoad': ofCounselor((counselor) => {
    // The page gets the first settlement for class 1; its batch number is what the orders are
    // later asked by.
    const [settlement] = settlementsOf(counselor, 1)
    return (
      settlement && { info: { workload: settlement.Workload, month: settlement.Month, batchNo: settlement.BatchNo } }
    )
  }),
  '/pages/doctor/withdraw/withdraw-record': ofCounselor(() => ({ type: 3 })),
  '/pages/doctor/withdraw/withdraw-account-list': () => ({ type: 1 }),
  '/pages/doctor/withdraw/withdraw-bank-add': () => ({ type: 1 }),
  '/pages/doctor/withdraw/withdraw-bank': ofCounselor((counselor) => {
    const [account] = accountsOf(counselor)
    return account && { type: 1, bankInfo: account }
  }),
}
export default queries
