/*
 * Tests the statistics, the averages, the ranking and the curve against six known readings. Before
 * each test the patient signs in and the sample list is replaced in place, so changes made by one
 * test do not reach the next. The expected numbers depend on the test world's date, on which the
 * week starts on 4 March.
 */
import { beforeEach, expect, it } from 'vitest'
import { doctorGlucoseEndpoints } from '@/api/doctorGlucose'
import { glucoseEndpoints, type GlucosePeriod } from '@/api/glucose'
import * as request from '@/common/request'
import { useLocalServers } from '../../testing/localServers'
import { createReading, type MeterValue, readingsOf } from './data'

const servers = useLocalServers()
const sample = () => servers.world.users.sample('patient')
/**
 * Carries the user number under both names, as the endpoints differ in the one they read.
 */
const who = () => ({ UserID: sample().userNumber, yhbh: sample().userNumber })

/** Newest first; today is Tuesday, 5 March. */
const readings: [MeterValue, string, GlucosePeriod][] = [
  [6, '2024-03-04 07:00:00', '早餐前'],
  [12.3, '2024-03-03 20:00:00', '晚餐后'],
  [5, '2024-03-03 07:00:00', '早餐前'],
  ['LOW', '2024-02-26 07:00:00', '早餐前'],
  [6.5, '2024-02-25 17:00:00', '晚餐前'],
  [8, '2024-02-24 20:00:00', '晚餐后'],
]

beforeEach(() => {
  servers.signIn('patient')
  const stored = readings.map(([value, time, period], index) =>
    createReading({ id: index + 1, patient: sample(), value, period, time }),
  )
  readingsOf(sample()).splice(0, Infinity, ...stored)
})

it('counts the readings by mark, week and meal', async () => {
  // Four of six are normal (66.67) and one is low (16.67). This week holds only the 6; last week
  // holds 12.3, 5 and LOW, so one of three is normal. The two oldest readings fall in neither
  // week.
  expect(await request.getNew(glucoseEndpoints.getSugarStatistics, who())).toEqual({
    Table1: [{ 正常血糖次数: 4, 低血糖次数: 1, 高血糖次数: 1, 正常血糖比例: 66.67, 低血糖比例: 16.67 }],
    Table2: [{ 本周正常血糖比例: 100, 上周正常血糖比例: 33.33 }],
    Table3: [{ 正常血糖次数: 2, 低血糖次数: 1, 高血糖次数: 0, 正常血糖比例: 66.67 }],
    Table4: [{ 正常血糖次数: 1, 低血糖次数: 0, 高血糖次数: 1, 正常血糖比例: 50 }],
  })
})

it('averages each period without LO and HI, and judges the average', async () => {
  const averages = await request.getNew(glucoseEndpoints.getAvgSugarWithEveryStage, who())
  // Before breakfast (6 + 5) / 2 = 5.5: counting the LOW as 0 would give 3.7. After dinner (12.3 +
  // 8) / 2 = 10.15, shown as 10.2.
  expect(averages.map(({ Title, avgXtsz, HL }) => `${Title} ${avgXtsz} ${HL}`.trim())).toEqual([
    '凌晨 0',
    '早餐前 5.5 正常',
    '早餐后 0',
    '午餐前 0',
    '午餐后 0',
    '晚餐前 6.5 正常',
    '晚餐后 10.2 高',
    '睡前 0',
  ])
})

it('compares the patient with all others', async () => {
  const beaten = () => request.getNew(glucoseEndpoints.getNormalRatioBeyondTheUser, who())
  for (const reading of readingsOf(sample())) reading.xtgd = 'NORMAL'
  expect(await beaten()).toBe(100)
  for (const reading of readingsOf(sample())) reading.xtgd = 'HIGH'
  // With no normal reading the rate is 0, and no other patient can be below that.
  expect(await beaten()).toBe(0)
})

it('gives the curve to the patient and the counselor only', async () => {
  const curve = async () =>
    (await request.post(doctorGlucoseEndpoints.Doctor_BloodGraphicsData, { UserID: sample().userNumber }))[1]
  expect(await curve()).toHaveLength(6)
  servers.signIn('counselor')
  expect(await curve()).toHaveLength(6)
  servers.signIn('patientWithoutPhone')
  await expect(curve()).rejects.toMatchObject({ text: '无权查看该患者的资料' })
})
