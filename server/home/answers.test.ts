/*
 * Checks the answers behind the home tab by sending requests to the local servers: the summary of
 * readings for a patient and for a guest, the tiles and banners, and the counselor's weekly
 * counts. The tests can reach into the servers' sample world, so they can replace its data before
 * they ask.
 */
import { expect, it } from 'vitest'
import { useLocalServers } from '../../testing/localServers'
import { homeEndpoints } from '@/api/home'
import { patientGroupEndpoints } from '@/api/patientGroup'
import { getNew, post } from '@/common/request'
import { parseServerAction } from '@/common/serverAction'
import { pages } from '@/pages'
import { setToken } from '@/common/storage'
import { createReading, readingsOf } from '../glucose/data'

const servers = useLocalServers()

it('compares the latest reading with the one before it and with the one before in its period', async () => {
  servers.signIn('patient')
  const patient = servers.world.users.sample('patient')
  const reading = (value: number | 'LOW', period: '早餐前' | '早餐后', time: string) =>
    createReading({ id: servers.world.nextId(), patient, value, period, time: `2024-03-${time}:00` })
  // Replaces the patient's readings in place. They must stand newest first, since the summary
  // takes the first one as the latest and does not sort.
  readingsOf(patient).splice(
    0,
    Infinity,
    reading(5, '早餐前', '05 07:10'),
    reading('LOW', '早餐后', '04 09:20'),
    reading(8.4, '早餐前', '04 07:05'),
    reading(6, '早餐前', '03 07:00'),
  )

  const [summary] = await post(homeEndpoints.GetPatientMainGlusoce)
  // `Last` is simply the next reading, whatever its period. `Same` skips it and stops at 8.4, the
  // nearer of the two earlier readings before breakfast.
  expect(summary).toEqual({
    GlucoseNow: '5',
    GlucoseNowTimeString: '早餐前',
    GlucoseNowTime: '03-05 07:10',
    GlucoseNowHighLow: 'NORMAL',
    GlucoseLast: 'LOW',
    GlucoseLastTimeString: '早餐后',
    GlucoseLastTime: '03-04 09:20',
    GlucoseLastHighLow: 'LOW',
    GlucoseSame: '8.4',
    GlucoseSameTimeString: '早餐前',
    GlucoseSameTime: '03-04 07:05',
    GlucoseSameHighLow: 'HIGH',
  })
})

it('has nothing to tell a guest', async () => {
  setToken(servers.issueToken())
  const [summary] = await post(homeEndpoints.GetPatientMainGlusoce)
  expect(summary).toMatchObject({ GlucoseNow: '未测量', GlucoseNowTime: null, GlucoseSame: '未测量' })
})

it.each(['patient', 'counselor'] as const)('offers a %s nothing that the app would not understand', async (account) => {
  servers.signIn(account)
  const area = { os: 'android', page: 'index_new.html', version: '3.5.14' } as const
  const items = [...(await post(homeEndpoints.GetAreaTool, area)), ...(await post(homeEndpoints.GetAreaBanner, area))]
  // Collects the items whose action can't be parsed or opens a page that the app has no route for.
  // Actions name a route without the leading slash, so it is added here.
  const odd = items.filter(({ ScriptSrc }) => {
    const action = parseServerAction(ScriptSrc)
    return !action || (action.kind === 'openPage' && !pages.routes.some(({ path }) => path === `/${action.route}`))
  })
  // The length guards against passing on empty lists, and comparing `odd` itself shows the
  // offending items when the test fails.
  expect([items.length > 5, odd]).toEqual([true, []])
})

// The order of the way ids matters: each is compared with the week's count at the same position in
// the expectation below.
it.each([
  [homeEndpoints.Docmainpage, [11, 13, 14, 6, 27, 7]],
  [homeEndpoints.DocmainBppage, [34, 35, 33, 37, 38, 36]],
] as const)("counts in the counselor's week whom the lists behind %s show", async (endpoint, ways) => {
  servers.signIn('counselor')
  const week = await getNew(endpoint)
  // The page must be large enough for a whole list, because the length of one page is taken as the
  // count.
  const query = { dataId: '0', page: 1, pageSize: 1000, search: '' }
  const listed = await Promise.all(
    ways.map(async (wayId) => (await getNew(patientGroupEndpoints.getGroupPatients, { ...query, wayId })).length),
  )
  expect(listed).toEqual([
    week?.PlanTestSugarCount,
    week?.RealityTestSugarCount,
    week?.LastWeekTestSugarCount,
    week?.ThisWeekLowSugarPatientCount,
    week?.ThisWeekNormalSugarPatientCount,
    week?.ThisWeekHighSugarPatientCount,
  ])
  // Lists and counts that are all zero would agree as well, so at least one list must hold
  // somebody.
  expect(Math.max(...listed)).toBeGreaterThan(0)
})
