/*
 * Tests the glucose answers through the app's own request functions against the local servers.
 * Most tests sign a user in, send requests and compare the replies with `stored()`, the list that
 * the server itself reads. The helpers `list` and `enter` fill in a complete request, so a test
 * names only what matters to it.
 */
import { describe, expect, it, vi } from 'vitest'
import { glucoseEndpoints, type GlucoseEntry, type GlucoseListQuery, type GlucoseRecord } from '@/api/glucose'
import { userId } from '@/common/ids'
import * as request from '@/common/request'
import { useLocalServers } from '../../testing/localServers'
import { meterOf } from '../glucoseMeter/data'
import { targetOf } from '../sugarPlan/data'
import { readingsOf } from './data'
import { yearOfReadings } from './scenarios'
import { unreadReadings } from './unread'

const servers = useLocalServers()
const sample = () => servers.world.users.sample('patient')
/**
 * A function, not a constant, so that each call sees the readings as they are at that moment.
 */
const stored = () => readingsOf(sample())

/**
 * By default one page of 1000 takes in all the sample patient's readings, so its length can be
 * compared with the stored list.
 */
const list = (query: Partial<GlucoseListQuery> = {}) =>
  request.post(glucoseEndpoints.BloodsugarList, {
    UserID: sample().userNumber,
    pageIndex: 1,
    pageSize: 1000,
    startDate: '',
    endDate: '',
    timePeriod: '',
    healthState: '',
    ...query,
  })
/**
 * The hour has one digit on purpose: the entry must come back as `09:05:00`, or comparing times as
 * text would fail.
 */
const enter = (given: Partial<GlucoseEntry> = {}) =>
  request.postNew(glucoseEndpoints.InputSugarData, {
    sugar: '5.6',
    sugarTime: '2024-03-05 9:05:00',
    sugarTimeRange: '早餐后',
    remark: '散步',
    influenceFactor: '3',
    sugarImg: '/a.jpg',
    ...given,
  })

describe('sample readings', () => {
  it('cover three months, or a year on request, with all that can occur', () => {
    const has = (matches: (reading: GlucoseRecord) => boolean) => stored().some(matches)
    expect(stored()[0]?.xtsjm).toMatch(/^2024-03-0[45]/)
    expect(stored().at(-1)?.xtsjm).toMatch(/^2023-12-/)
    // A reading can lack a number and carry LOW or HIGH in `xtbz` instead. The samples must
    // contain both kinds.
    expect(has(({ xtsz, xtbz }) => !xtsz && xtbz === 'LOW') && has(({ xtsz, xtbz }) => !xtsz && xtbz === 'HIGH')).toBe(
      true,
    )
    expect(
      has(({ xtsz, xtgd }) => !!xtsz && xtgd === 'LOW')
        && has(({ dataSource, sugarImg }) => dataSource === 66 && !!sugarImg),
    ).toBe(true)
    // Copied deeply, so that a change made in place by `yearOfReadings` cannot alter the expected
    // values as well. The longer history must leave the latest 50 readings as they were.
    const latest = structuredClone(stored().slice(0, 50))
    yearOfReadings(servers)
    expect(stored().slice(0, 50)).toEqual(latest)
    expect(stored().length).toBeGreaterThan(1000)
  })
})

it('lists readings by page, day, period and mark', async () => {
  servers.signIn('patient')
  // Page 2 with ten to a page is places 10 to 19, which shows that pages count from 1.
  expect(await list({ pageIndex: 2, pageSize: 10 })).toMatchObject(
    stored()
      .slice(10, 20)
      .map(({ xtbh }) => ({ xtbh })),
  )
  const day = { startDate: '2024-03-04 00:00:00', endDate: '2024-03-04 23:59:59' }
  // Comparing sets proves two things at once: no other day slips in, and the list is not empty.
  expect(new Set((await list(day)).map(({ xtsjm }) => xtsjm.slice(0, 10)))).toEqual(new Set(['2024-03-04']))
  // The query says `low` while the readings say `LOW`; the filter has to bridge that.
  const low = await list({ healthState: 'low', timePeriod: '晚餐前' })
  expect(new Set(low.map(({ xtgd, xgsjd }) => `${xtgd} ${xgsjd}`))).toEqual(new Set(['LOW 晚餐前']))
})

it('shows readings to their owner and the counselor only', async () => {
  servers.signIn('counselor')
  expect(await list()).toHaveLength(stored().length)
  // Another patient is refused both ways in, the list by user number and the single reading by its
  // id.
  servers.signIn('patientWithoutPhone')
  await expect(list()).rejects.toMatchObject({ text: '无权查看该患者的资料' })
  await expect(request.getNew(glucoseEndpoints.getSugarInfo, { xtbh: stored()[0]?.xtbh ?? 0 })).rejects.toMatchObject({
    code: 500,
  })
  expect((await list({ UserID: userId('') })).length).toBeGreaterThan(0)
})

it('keeps an entry and judges it', async () => {
  servers.signIn('patient')
  await enter()
  // Without a number, the word in the remark decides: HIGH is kept as value 0 and counts as a
  // crisis. Being a minute later, this entry comes first in the list.
  await enter({ sugar: 'null', remark: 'HIGH', sugarTime: '2024-03-05 09:06:00' })
  expect(await list({ pageSize: 2 })).toMatchObject([
    { xtsz: 0, xtbz: 'HIGH', xtgd: 'HIGH', isCrisis: true },
    {
      xtsz: 5.6,
      xtbz: '散步',
      xtgd: 'NORMAL',
      xtsjm: '2024-03-05 09:05:00',
      bzImg: '3',
      dataSource: 66,
      action: { delete: true },
    },
  ])
})

// The first case differs from the accepted HIGH entry in its remark: `散步` does not say on which
// side the value lies.
it.each<[string, Partial<GlucoseEntry>]>([
  ['no value', { sugar: 'null' }],
  ['a value that no meter shows', { sugar: '33.4' }],
  ['a time that no clock shows yet', { sugarTime: '2024-03-05 16:01:00' }],
  ['no time', { sugarTime: '' }],
])('refuses an entry with %s', async (_, given) => {
  servers.signIn('patient')
  const before = stored().length
  await expect(enter(given)).rejects.toMatchObject({ code: 500 })
  // The error alone would not show that nothing was stored before the refusal.
  expect(stored()).toHaveLength(before)
})

it('changes what a patient may change, and judges by the new period', async () => {
  servers.signIn('patient')
  await enter({ sugar: '8.5' })
  const [reading] = (await list({ pageSize: 1 })) as [GlucoseRecord]
  // Sends a changed value along with the permitted changes. The value must stay 8.5, while the
  // move to before breakfast is taken over and makes it HIGH.
  await request.post(glucoseEndpoints.UpdateGlucoseData, {
    ...reading,
    xtsz: 5,
    xgsjd: '早餐前',
    belong: '非本人',
    xtbz: '补录',
  })
  expect(await request.getNew(glucoseEndpoints.getSugarInfo, { xtbh: reading.xtbh })).toMatchObject({
    xtsz: 8.5,
    xgsjd: '早餐前',
    xtgd: 'HIGH',
    belong: '非本人',
    xtbz: '补录',
  })
})

it('deletes what was entered by hand, not what a meter has sent', async () => {
  servers.signIn('patient')
  await enter()
  // The new entry is the latest and so stands first; a reading with `sbbh` came from a meter.
  const [entered, measured] = [stored()[0], stored().find(({ sbbh }) => sbbh)]
  await request.postNew(glucoseEndpoints.delSugarInfo, { xtbh: entered?.xtbh ?? 0 })
  await expect(request.postNew(glucoseEndpoints.delSugarInfo, { xtbh: measured?.xtbh ?? 0 })).rejects.toMatchObject({
    text: '该记录不能删除',
  })
  // `includes` compares identity, so this looks for these very objects, not for equal ones.
  expect([stored().includes(entered as GlucoseRecord), stored().includes(measured as GlucoseRecord)]).toEqual([
    false,
    true,
  ])
})

it('a meter sends a reading every minute by itself', async () => {
  const patient = servers.world.users.sample('meterPatient')
  servers.signIn('meterPatient')
  const latest = async () => (await list({ UserID: patient.userNumber }))[0]
  const first = await latest()
  expect(first).toMatchObject({ xtsjm: '2024-03-05 10:00:00', xgsjd: '早餐后', sbbh: meterOf(patient)?.number })
  // Asking again within the same minute must not add another reading.
  expect(await latest()).toEqual(first)
  // Months count from 0, so 2 is March. Only the clock moves; the next request has to bring the
  // new reading.
  vi.setSystemTime(new Date(2024, 2, 5, 10, 1))
  expect(await latest()).toMatchObject({ xtsjm: '2024-03-05 10:01:00' })
})

it('is unread until the patient or the counselor has looked, and judged by the target of the day', async () => {
  const patient = sample()
  const counselor = servers.world.users.sample('counselor')
  // Gives the counts in the order patient, counselor.
  const unread = () => [patient, counselor].map((reader) => unreadReadings(patient, reader))
  // Both look once, which brings the counts to zero whatever the samples held.
  for (const user of ['patient', 'counselor'] as const) {
    servers.signIn(user)
    await list()
  }
  expect(unread()).toEqual([0, 0])

  // Lowered before the entry is made, so that 6.5 before breakfast lies above the limit of 6.1.
  Object.assign(targetOf(patient), { cqgxt: '6.1' })
  servers.signIn('patient')
  await enter({ sugar: '6.5', sugarTimeRange: '早餐前' })
  // Patients have seen what they enter themselves, so only the counselor's count rises to 1.
  expect([unread(), stored().find(({ xtsz }) => Number(xtsz) === 6.5 && xtsz)?.xtgd]).toEqual([[0, 1], 'HIGH'])
})
