/*
 * Checks the counselor's statistics in two independent ways: against the length of the patient
 * lists that belong to the figures, and against a fresh count through the raw readings. Every test
 * starts signed in as the sample counselor, whose patients are also read directly from the world.
 */
import { beforeEach, expect, it } from 'vitest'
import { useLocalServers } from '../../testing/localServers'
import { patientGroupEndpoints } from '@/api/patientGroup'
import { statisticsEndpoints } from '@/api/statistics'
import { getNew } from '@/common/request'
import { pressuresOf } from '../bloodPressure/data'
import { createReading, readingsOf } from '../glucose/data'

const servers = useLocalServers()
/**
 * Both dates are Mondays and bound the weeks: last week runs from the first up to, but not
 * including, the second.
 */
const [lastMonday, monday] = ['2024-02-26', '2024-03-04']
const patients = () => servers.world.users.patientsOf(servers.world.users.sample('counselor'))
/**
 * The large page size is meant to bring the whole list at once, since the length of the page
 * serves as the count.
 */
const listed = async (wayId: number) =>
  (await getNew(patientGroupEndpoints.getGroupPatients, { wayId, dataId: '0', page: 1, pageSize: 1000, search: '' }))
    .length

beforeEach(() => servers.signIn('counselor'))

it('counts whom the lists behind the figures show', async () => {
  const { Table1 } = await getNew(statisticsEndpoints.PatientCount)
  const plans = await getNew(statisticsEndpoints.UserPlanStatistics)
  const pressure = await getNew(statisticsEndpoints.getBloodpressureData)
  const { 本周发生人数 } = await getNew(statisticsEndpoints.GetGlucoseStatistic)
  for (const [count, wayId] of [
    [Table1[0]?.UserCount, 5],
    [Table1[0]?.UserNewCount, 8],
    [Table1[0]?.UserMachineCount, 9],
    [Table1[0]?.UserBloodSugarCount, 10],
    [Table1[0]?.OrderUserCount, 17],
    [plans.ExistPlanCount, 11],
    [plans.NotPlanCount, 12],
    [plans.ThisWeekRealityTest, 13],
    [plans.LastWeekRealityTest, 14],
    [本周发生人数[0]?.低血糖发生人数, 6],
    [本周发生人数[0]?.高血糖发生人数, 7],
    [pressure.高血压发生人数.本周, 36],
    [pressure.低血压发生人数.本周, 37],
  ] as const)
    expect([wayId, count]).toEqual([wayId, await listed(wayId)])
})

it('agrees with a count through all readings of the patients, also of one that has just come', async () => {
  const [patient] = patients()
  if (!patient) throw new Error('no patient')
  // A low bedtime reading is added before the figures are requested, so a total remembered from
  // earlier would not agree.
  readingsOf(patient).unshift(createReading({ id: 1, patient, value: 2.9, period: '睡前', time: `${monday} 22:10:00` }))

  // Times are compared as text: "2024-03-04 22:10:00" sorts after "2024-03-04", so Monday itself
  // belongs to the new week.
  const week = patients().map((one) => readingsOf(one).filter(({ xtsjm }) => xtsjm >= monday))
  const before = patients().map((one) => readingsOf(one).filter(({ xtsjm }) => xtsjm >= lastMonday && xtsjm < monday))
  const low = (readings: (typeof week)[number]) => readings.some(({ xtgd }) => xtgd === 'LOW')
  const bedtime = [...week, ...before].flat().filter(({ xgsjd }) => xgsjd === '睡前')
  // Drops values that are zero or not a number, which would distort the mean.
  const values = bedtime.map(({ xtsz }) => Number(xtsz)).filter(Boolean)

  const glucose = await getNew(statisticsEndpoints.GetGlucoseStatistic)
  expect(glucose).toMatchObject({
    本周发生人数: [{ 低血糖发生人数: week.filter(low).length, 总人数: 86 }],
    上周发生人数: [{ 低血糖发生人数: before.filter(low).length }],
    血糖比例: [{ 低血糖次数: week.flat().filter(({ xtgd }) => xtgd === 'LOW').length }],
  })
  // The mean spans both weeks and may differ by less than 0.05, which leaves room for rounding to
  // one decimal.
  expect(Number(glucose.各时段实际均值[0]?.睡前实际)).toBeCloseTo(
    values.reduce((sum, value) => sum + value, 0) / values.length,
    1,
  )

  const pressures = patients().flatMap((one) => pressuresOf(one).filter(({ pressureTime }) => pressureTime >= monday))
  const { 本周血压比例 } = await getNew(statisticsEndpoints.getBloodpressureData)
  expect(本周血压比例.正常血压次数).toBe(pressures.filter(({ healthLevel }) => healthLevel === 'normal').length)
})
