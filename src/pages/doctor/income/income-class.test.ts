/*
 * Checks that the income page loads a tab's list anew on each tap and clears the old rows first.
 */
import { expect, it } from 'vitest'
import { eventually, openApp, servers } from '../../../../testing/app'
import { withdrawalEndpoints } from '@/api/withdrawal'

it('asks for a list with every tap on its tab, and shows nothing of before meanwhile', async () => {
  const path = withdrawalEndpoints.GetTransferWorkload
  const asked = () => servers.sentTo(path).map((query) => Number((query as { classType: string }).classType))
  const app = await openApp('/pages/doctor/income/income-class', { as: 'counselor' })
  await app.sees('月份结算出账')
  expect(asked()).toEqual([1])
  await app.tap('其他工作量收益')
  await eventually(() => expect(asked()).toEqual([1, 3]))
  // The delay leaves time to see that the rows are gone before the new ones arrive.
  servers.faults.next(path, { delayMs: 200 })
  await app.tap('工作量收益')
  expect(app.text()).not.toContain('月份结算出账')
  await app.sees('月份结算出账')
  // A tap on the tab that is already open asks again too.
  await app.tap('工作量收益')
  await eventually(() => expect(asked()).toEqual([1, 3, 1, 1]))
})
