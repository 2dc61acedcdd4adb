/*
 * Checks the blood pressure answers by sending requests to the local servers, and the grading rule
 * by calling it directly. The request tests sign in as a sample user first, and compare what comes
 * back with the stored list that pressuresOf gives. Readings are generated, so the tests assert
 * properties and differences rather than whole lists.
 */
import { expect, it } from 'vitest'
import { type BloodPressureEntry, bloodPressureEndpoints, type BloodPressureRecord } from '@/api/bloodPressure'
import * as request from '@/common/request'
import { useLocalServers } from '../../testing/localServers'
import { judge, pressuresOf } from './data'

const servers = useLocalServers()
const patient = () => servers.world.users.sample('patient')
const whole = { start: '', end: '' }

const entry: BloodPressureEntry = {
  pressureTime: '2024-03-05 09:30',
  high: 186,
  low: 104,
  heartRate: 90,
  remark: '',
  selfPressure: true,
}

it('has months of readings, a few of them critical, some of a meter and some typed', () => {
  const records = pressuresOf(patient())
  const has = (matches: (record: BloodPressureRecord) => boolean) => records.some(matches)
  // The list is newest first, so its last item is the oldest. Days are skipped at random, which is
  // why the pattern accepts two months.
  expect(records.at(-1)?.pressureTime).toMatch(/^2023-0[89]/)
  // These are the planted 182 and 191. An ordinary reading stays below them: at most 136 usual, 12
  // for age and 14 of scatter make 162.
  expect(records.filter(({ high }) => Number(high) >= 180)).toHaveLength(2)
  expect([82, 81].map((source) => has(({ dataSource }) => dataSource === source))).toEqual([true, true])
  // The low reading comes from the planted 84, which is under the limit of 90.
  expect(has(({ selfPressure }) => !selfPressure) && has(({ healthLevel }) => healthLevel === 'low')).toBe(true)
})

// The pairs sit on or just beside the limits. 118/90 and 130/110 get their grade from the lower
// value alone, and 100/59 is low although its upper value is not.
it.each([
  [119, 79, '正常'],
  [120, 70, '正常高值'],
  [118, 90, '轻度高血压'],
  [160, 80, '中度高血压'],
  [130, 110, '重度高血压'],
  [89, 70, '低血压'],
  [100, 59, '低血压'],
])('judges %s/%s as %s', (high, low, healthStatus) => {
  expect(judge(high, low).healthStatus).toBe(healthStatus)
})

it('keeps, changes and deletes a reading, which every answer then knows', async () => {
  servers.signIn('patient')
  const bbsid = patient().id
  const newest = async () => (await request.getNew(bloodPressureEndpoints.listBloodPressures, { page: 1 }))[0]
  const today = { bbsid, start: '2024-03-05', end: '2024-03-05' }
  // Taken before the new entry, because the patient may already have readings on that day. The
  // later check expects exactly one more.
  const before = await request.getNew(bloodPressureEndpoints.getBRStatistic, today)

  await request.postNew(bloodPressureEndpoints.createBloodPressures, entry)
  const record = (await newest()) as BloodPressureRecord
  expect(record).toMatchObject({
    ...entry,
    pressureTime: `${entry.pressureTime}:00`,
    dataSource: 82,
    healthStatus: '重度高血压',
  })
  // Sends the whole record back, including its old severe grade. The expected 正常 proves that the
  // grade is worked out again from 118/76.
  await request.postNew(bloodPressureEndpoints.setBloodPressures, { ...record, high: 118, low: 76 })
  expect(await newest()).toMatchObject({ id: record.id, high: 118, healthStatus: '正常' })
  // The line runs from oldest to newest, so the new reading is its last point.
  expect((await request.getNew(bloodPressureEndpoints.bloodpRessuresLine, today)).at(-1)?.id).toBe(record.id)
  expect((await request.getNew(bloodPressureEndpoints.getBRStatistic, today)).total).toBe(Number(before.total) + 1)

  await request.postNew(bloodPressureEndpoints.delBloodPressures, { id: record.id })
  expect((await newest())?.id).not.toBe(record.id)
  // Any reading that was not typed by hand will do, as only typed ones may be deleted.
  const ofMeter = pressuresOf(patient()).find(({ dataSource }) => dataSource !== 82)
  await expect(
    request.postNew(bloodPressureEndpoints.delBloodPressures, { id: Number(ofMeter?.id) }),
  ).rejects.toMatchObject({ text: '该记录不能删除' })
})

it('shows a counselor the same readings, and nobody somebody else’s', async () => {
  const { consultantBloodpRessuresLine, bloodpRessuresLine } = bloodPressureEndpoints
  servers.signIn('counselor')
  const seen = await request.getNew(consultantBloodpRessuresLine, { patbbs: patient().id, ...whole })
  expect(seen).toHaveLength(pressuresOf(patient()).length)
  servers.signIn('newUser')
  // A new patient asks with another patient's id, which must fail instead of giving an empty list.
  await expect(request.getNew(bloodpRessuresLine, { bbsid: patient().id, ...whole })).rejects.toThrow()
})
