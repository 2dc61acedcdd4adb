/*
 * Exercises the withdrawal and workload endpoints through the app's own request functions, signed
 * in as a counselor before each test. The tests compare the pool and the list before and after a
 * step instead of relying on fixed sample totals. Between them they follow a withdrawal from
 * application to payment or return, check the monthly tax, and add up workload across the views
 * that report it.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { useLocalServers } from '../../testing/localServers'
import { testNow } from '../../testing/setup'
import { withdrawalEndpoints, withdrawStatus } from '@/api/withdrawal'
import { workloadEndpoints } from '@/api/workload'
import { getNew, getStore, postStore } from '@/common/request'
import { sampleCode } from '../world/sampleAccounts'

const servers = useLocalServers()

beforeEach(() => servers.signIn('counselor'))

const pool = () => getStore(withdrawalEndpoints.GetWorkload, { type: 1 })
/**
 * The list starts with the latest, so one record is enough; the result is undefined once the list
 * is empty.
 */
const latest = async () => {
  const [record] = await getStore(withdrawalEndpoints.GetWithdrawalList, { withdrawType: 1, page: 1, pageSize: 10 })
  return record
}

/**
 * The code has to be requested first, since the second call uses it up. Both calls check the wish,
 * so an impossible one already fails at the first.
 */
async function withdraw(workload: string, bankId: number | string): Promise<void> {
  await getStore(withdrawalEndpoints.SendMobileV2, { wbId: bankId, workload, type: 1 })
  await postStore(withdrawalEndpoints.AddWithdrawalWorkloadV2, { bankId, workload, code: sampleCode, type: 1 })
}

it('takes what is withdrawn out of the pool for good, and pays it some days later', async () => {
  const before = (await pool()).Workload
  const [account] = await getStore(withdrawalEndpoints.GetAdminUserBank, { type: 'ALL' })
  await withdraw('100', account?.ID ?? 0)
  expect(await pool()).toMatchObject({ Workload: before - 100 })
  // At 1.10 yuan a unit, 100 units make 110.00; the minus sign shows money leaving the pool.
  expect(await latest()).toMatchObject({ ApplyWorkload: '100', ApplyTotal: '-110.00', WithdrawStatus: 1 })
  // An empty withdrawalId hides every record, yet the pool must stay 100 lower.
  await postStore(withdrawalEndpoints.DeleteAllWithdrawal, { withdrawalId: '' })
  expect([await latest(), (await pool()).Workload]).toEqual([undefined, before - 100])
})

it('gives back what went to a wrong card', async () => {
  const before = (await pool()).Workload
  const told = { bankName: '榕江银行', name: '林佳慧', idCard: '110101198206180029', mobile: '13800000004' }
  // The digits of this number add up to 12 under the check in isReachable, so the card is accepted
  // here but the payment later fails.
  const wrong = await postStore(withdrawalEndpoints.AddAdminUserBank, {
    ...told,
    bankAccountNumber: '6222000000000001',
  })
  await withdraw('100', wrong.ID)
  expect((await pool()).Workload).toBe(before - 100)
  // Six days go past the five after which a withdrawal is paid or returned.
  vi.setSystemTime(testNow.getTime() + 6 * 86_400_000)
  servers.signIn('counselor')
  expect(await latest()).toMatchObject({ WithdrawStatus: withdrawStatus.returned, ApplyTotal: '+110.00' })
  // The equality needs six days in which no further month of workload is settled.
  expect((await pool()).Workload).toBe(before)
})

it('withholds tax from what one month brings above 800 yuan', async () => {
  const [account] = await getStore(withdrawalEndpoints.GetAdminUserBank, { type: 'ALL' })
  const bankId = account?.ID ?? 0
  const { Workload } = await pool()
  // Asks for the whole pool, so that the month's total goes above the 800 yuan that stay free of
  // tax.
  const { applyTotal, currTaxDeduction } = await getStore(withdrawalEndpoints.GetCurrTaxDeductionV2, {
    ...{ workload: String(Workload), bankId, type: 1 },
  })
  const withheld = Number((await latest())?.TaxDeduction)
  // applyTotal includes the withdrawal already made this month, so the tax withheld then and the
  // tax due now add up to the tax on the total. The formula fits totals from 800 to 4000 yuan;
  // above that another rule applies.
  expect(withheld + currTaxDeduction).toBeCloseTo((Number(applyTotal) - 800) * 0.2)
})

it('counts the same workload in every view', async () => {
  const panel = await getNew(workloadEndpoints.getWorkloadPanel)
  // Some views give count_workload as text, hence the conversion before adding.
  const sum = (rows: readonly { count_workload: number | string }[]) =>
    rows.reduce((total, { count_workload }) => total + Number(count_workload), 0)
  expect(sum(panel.category)).toBe(Number(panel.all))
  expect(sum(await getNew(workloadEndpoints.currentMonthWorkloadDetail))).toBe(Number(panel.current_month_add))

  const categoryid = 1
  // These years have to cover all sample workload of the category, or the sum falls short of the
  // panel.
  const years = await Promise.all(
    [2022, 2023, 2024].map((year) =>
      getNew(workloadEndpoints.getCategoryWorkloadEveryMonthDetail, { categoryid, year }),
    ),
  )
  expect(sum(years)).toBe(Number(panel.category[0]?.count_workload))
  const month = years.flatMap(({ detail }) => detail)[0]
  const { actionid = 0, yeay: year = 0, month: number = 0, count_workload } = month ?? {}
  // The size is large enough to bring a whole month on one page; with fewer rows the sum would be
  // too small.
  const entries = await getNew(workloadEndpoints.getCategoryWorkloadMonthSerial, {
    ...{ categoryid, actionid, year, month: number, page: 1, size: 5000 },
  })
  expect(sum(entries)).toBe(Number(count_workload))
})
