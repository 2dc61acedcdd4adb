/*
 * Runs the statistics page in the test app as a counselor. The tests follow its tabs from loading,
 * through the lists of patients behind the figures, to a reading that arrives meanwhile and
 * answers without data. They compare the screen with the test servers' own data and with the
 * requests these received.
 */
import { expect, it } from 'vitest'
import { createReading, readingsOf } from '../../../../../server/glucose/data'
import { glucoseOfWeek } from '../../../../../server/patientGroup/weeks'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { statisticsEndpoints } from '@/api/statistics'
import { getCurrentServerDay } from '@/common/dateFormat'
import { events } from '@/common/events'
import { goBack, pageUrl } from '@/platform/navigation'
import { topScreen } from '@/platform/screens'

const page = '/pages/doctor/statistics/doctor-patient-statistics/doctor-patient-statistics'
const { GetGlucoseStatistic, PatientCount, UserPlanStatistics, getBloodpressureData } = statisticsEndpoints

it('opens on the blood pressure, and loads a tab anew each time it is chosen', async () => {
  const app = await openApp(page, { as: 'counselor' })
  await app.sees('各时段血压比例')
  expect(servers.sentTo(getBloodpressureData)).toEqual([{}])
  // The requests to the three other endpoints are joined into one list, so an empty list means
  // that no other tab has loaded yet.
  expect([PatientCount, GetGlucoseStatistic, UserPlanStatistics].flatMap(servers.sentTo)).toEqual([])
  await app.tap('患者统计')
  await app.sees('已绑定血糖仪')
  await app.tap('血压统计')
  await eventually(() => expect(servers.sentTo(getBloodpressureData)).toHaveLength(2))
})

it('leads from each figure to the patients whom it counts', async () => {
  const app = await openApp(page, { as: 'counselor' })
  for (const [tab, figure, query] of [
    ['血压统计', '低血压发生人数', { wayId: '37', wayName: '低血压发生人数' }],
    ['患者统计', '总管理者', { wayId: '5', wayName: '总管理患者' }],
    ['方案统计', '上周检测', { wayId: '14', wayName: '上周检测' }],
    ['血糖统计', '高血糖发生人数', { wayId: '7', wayName: '高血糖发生人数' }],
  ] as const) {
    await app.tap(tab)
    await app.tap(figure)
    await eventually(() => expect(app.screen()).toBe('pages/doctor/patient/doctor-patient-more/doctor-patient-more'))
    // The ids are text here, though the page is opened with numbers. The title of the list may
    // also differ from the figure tapped, as for 总管理者.
    expect(topScreen()?.query).toEqual(query)
    await goBack()
  }
})

it('counts a reading that comes while it is open', async () => {
  const app = await openApp(pageUrl(page, { index: 0 }), { as: 'counselor' })
  const patients = servers.world.users.patientsOf(servers.world.users.sample('counselor'))
  const isLow = (patient: (typeof patients)[number]) => glucoseOfWeek(patient, 0).some(({ xtgd }) => xtgd === 'LOW')
  const count = patients.filter(isLow).length
  await app.sees(`本周${count}`)
  // The figure counts patients, not readings, so the new reading has to belong to somebody who is
  // not counted yet.
  const patient = patients.find((one) => !isLow(one))
  if (!patient) throw new Error('Everybody has low readings')
  const time = `${getCurrentServerDay('yyyy-MM-dd')} 09:00:00`
  // Changes the server's data behind the page's back. The page learns of it through the event
  // below.
  readingsOf(patient).unshift(createReading({ id: 1, patient, value: 2.9, period: '早餐前', time }))
  events.emit('readingsCame', {})
  await app.sees(`本周${count + 1}`)
})

it('has an empty card, not a 0, for what a new counselor has no figures of', async () => {
  // Set before the page opens, because its first tab loads at once. Each answer reports success
  // but holds no tables.
  for (const endpoint of [PatientCount, GetGlucoseStatistic, UserPlanStatistics, getBloodpressureData])
    servers.faults.next(endpoint, { body: '{"code":200,"data":{}}' })
  const app = await openApp(page, { as: 'counselor' })
  await app.sees('本周--')
  for (const tab of ['患者统计', '方案统计', '血糖统计']) {
    await app.tap(tab)
    await app.sees('--')
  }
  // Missing figures must not pass for a failed request, nor leak into the text as raw values.
  expect(app.text()).not.toMatch(/加载失败|NaN|undefined|null/)
})
