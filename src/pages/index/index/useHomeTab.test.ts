/*
 * Counts requests per endpoint to check how the home tab loads: a patient's reading first, the
 * other cards after it or after a limited wait, and each card once in a cycle. The counts add up
 * over a test, so they are 1 after the start and 2 after one refresh.
 */
import { expect, it } from 'vitest'
import { eventually, openApp, servers } from '../../../../testing/app'
import { homeEndpoints } from '@/api/home'
import { sugarPlanEndpoints } from '@/api/sugarPlan'
import { events } from '@/common/events'

const home = '/pages/index/index/index'
const { GetPatientMainGlusoce, getNormalRatio, GetPatientThisWeekSugarPlan, GetAreaTool, GetAreaBanner } = homeEndpoints
const first = [GetPatientMainGlusoce, getNormalRatio, sugarPlanEndpoints.getPatientSugarRange]
const others = [GetPatientThisWeekSugarPlan, GetAreaTool, GetAreaBanner, homeEndpoints.GetMainAreaMessage]
/**
 * Returns the counts in the order of the given endpoints. Requests that still wait for their
 * answer are included.
 */
const times = (endpoints: readonly { path: string }[]) =>
  endpoints.map((endpoint) => servers.requests.filter(({ path }) => path === endpoint.path).length)

it('lets the latest reading come first, and loads each card once in a cycle', async () => {
  // The reading is still under way at the first check, 200 ms after opening, so the other cards
  // must not have sent anything yet.
  servers.faults.next(GetPatientMainGlusoce, { delayMs: 300 })
  const app = await openApp(home, { as: 'patient' })
  await new Promise((resolve) => setTimeout(resolve, 200))
  expect([times(first), times(others)]).toEqual([
    [1, 1, 1],
    [0, 0, 0, 0],
  ])
  await app.sees('推荐')
  expect([times(first), times(others)]).toEqual([
    [1, 1, 1],
    [1, 1, 1, 1],
  ])

  await eventually(() => expect(document.querySelector('.van-pull-refresh')).toBeTruthy())
  // Makes the banner the slowest card. Its status of 200 below shows that the success sign waited
  // for it.
  servers.faults.next(GetAreaBanner, { delayMs: 300 })
  events.emit('refreshIndexPage', {})
  await app.sees('加载成功')
  expect(servers.requests.findLast(({ path }) => path === GetAreaBanner.path)?.status).toBe(200)
  expect([times(first), times(others)]).toEqual([
    [2, 2, 2],
    [2, 2, 2, 2],
  ])
})

it('does not let the other cards wait for a reading that does not come', async () => {
  // Far longer than the `patienceMs` of 1,000 after which the other cards start anyway.
  servers.faults.next(GetPatientMainGlusoce, { delayMs: 5_000 })
  await openApp(home, { as: 'patient' })
  await eventually(() => expect(times(others)).toEqual([1, 1, 1, 1]))
  expect(servers.requests.find(({ path }) => path === GetPatientMainGlusoce.path)?.status).toBeUndefined()
})

it('gives a counselor who logs in their own cards, which load once', async () => {
  const app = await openApp(home, { as: 'patient' })
  await app.sees('推荐')
  servers.signIn('counselor')
  // The role has changed, so `renew` waits for the new cards, which load by themselves. A `reload`
  // on top would make two requests.
  events.emit('refreshIndexPage', {})
  await app.sees('本周血糖数据')
  await eventually(() => expect(times([homeEndpoints.Docmainpage])).toEqual([1]))
})
