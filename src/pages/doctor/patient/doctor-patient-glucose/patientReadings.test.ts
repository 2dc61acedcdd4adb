import { expect, it, onTestFinished, vi } from 'vitest'
import { buildPressures, pressuresOf } from '../../../../../server/bloodPressure/data'
import { createReading, type MeterValue, readingsOf } from '../../../../../server/glucose/data'
import { casesOf } from '../../../../../server/patientDetail/caseRecords'
import { testPlanOf } from '../../../../../server/sugarPlan/data'
import type { Patient } from '../../../../../server/world/users'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { openPatientPage } from '../../../../../testing/openPatientPage'
import { doctorBloodPressureEndpoints } from '@/api/doctorBloodPressure'
import { doctorGlucoseEndpoints } from '@/api/doctorGlucose'
import { glucoseEndpoints, type GlucosePeriod } from '@/api/glucose'
import { patientDetailEndpoints } from '@/api/patientDetail'
import { sugarPlanEndpoints } from '@/api/sugarPlan'
import { events } from '@/common/events'
import { openPage, pageUrl } from '@/platform/navigation'
import { pause } from '@/platform/pause'

const detail = '/pages/doctor/patient/doctor-patient-detail/doctor-patient-detail'
const fullList =
  '/pages/doctor/patient/doctor-patient-glucose/doctor-patient-glucose-list-by-more/doctor-patient-glucose-list-by-more'
const { Doctor_BloodSugarData } = doctorGlucoseEndpoints
const reference = ({ id: BbsuserId, userNumber: UserId }: Patient) => ({ BbsuserId, UserId })

/** A patient of the counselor with only these readings, newest first. */
function patientWith(place: number, ...given: [value: MeterValue, time: string, period?: GlucosePeriod][]): Patient {
  const { users } = servers.world
  const patient = users.patientsOf(users.sample('counselor')).filter(({ phone }) => phone)[place]
  if (!patient) throw new Error('The counselor has too few patients')
  readingsOf(patient).splice(
    0,
    Infinity,
    ...given.map(([value, time, period = '早餐前'], index) =>
      createReading({ id: 1000 * (place + 1) + index, patient, value, period, time }),
    ),
  )
  return patient
}

const week = () =>
  [...document.querySelectorAll('.glucose-days tbody tr')].map((row) =>
    [
      row.querySelector('th')?.textContent,
      ...[...row.querySelectorAll('td')].flatMap((cell, column) => {
        const isPlanned = cell.className.includes('planned')
        const text = cell.textContent.trim() + (isPlanned ? '*' : '')
        return text ? [`${column} ${text}`] : []
      }),
    ].join('|'),
  )

it('shows the week up to the latest reading, and follows a new plan', async () => {
  const patient = patientWith(
    0,
    [6.1, '2024-02-20 07:00:00'],
    [9.4, '2024-02-17 13:00:00', '午餐后'],
    [5, '2024-02-13 07:00:00'],
  )
  const days = testPlanOf(patient)[1]
  const plan = (name: GlucosePeriod) =>
    days.forEach((day, index) => (day.TimeLimits = [{ TimeLimitName: name, Value: index === 1 }]))
  plan('早餐前')
  await openPatientPage(0, patient)
  const rest = ['02-19 周一', '02-18 周日', '02-17 周六|4 9.4', '02-16 周五', '02-15 周四', '02-14 周三']
  await eventually(() => expect(week()).toEqual(['02-20 周二|1 6.1*', ...rest]))
  plan('睡前')
  events.emit('SCHEME_SUCCESS', {})
  await eventually(() => expect(week()).toEqual(['02-20 周二|1 6.1|7 *', ...rest]))
})

it('names today as the patient has it, wherever the counselor is', async () => {
  vi.stubEnv('TZ', 'America/Los_Angeles')
  onTestFinished(() => void vi.unstubAllEnvs())
  const patient = patientWith(0, [6.1, '2024-03-05 07:00:00'], [5, '2024-03-04 07:00:00'])
  for (const day of testPlanOf(patient)[1]) day.TimeLimits = []
  await openPatientPage(0, patient)
  await eventually(() => expect(week().slice(0, 2)).toEqual(['03-05 今天|1 6.1', '03-04 周一|1 5.0']))
})

it('says that the plan is missing where the week shows none', async () => {
  const patient = patientWith(0, [6.1, '2024-02-20 07:00:00'])
  for (const day of testPlanOf(patient)[1]) day.TimeLimits = [{ TimeLimitName: '睡前', Value: true }]
  servers.faults.next(sugarPlanEndpoints.WeekSuggest, { status: 500, times: 2 }) // another card asks for it, too
  await openPatientPage(0, patient)
  await eventually(() => document.querySelector<HTMLElement>('.week-table + .data-age button')!.click())
  await eventually(() => expect(week()[0]).toBe('02-20 周二|1 6.1|7 *'))
  expect(document.querySelector('.week-table + .data-age')).toBeNull()
})

it('never shows the readings of one patient under the name of another', async () => {
  const slow = patientWith(0, [21.5, '2024-03-04 07:00:00'])
  const quick = patientWith(1, [4.4, '2024-03-04 07:00:00'])
  servers.faults.next(Doctor_BloodSugarData, { delayMs: 300 })
  const app = await openPatientPage(0, slow)
  await openPage(detail, reference(quick))
  await app.sees('4.4')
  await pause(400)
  expect(app.text()).not.toContain('21.5')
  await app.tap('返回')
  await app.sees('21.5')
  expect(app.text()).not.toContain('4.4')
})

it('opens a reading only for a counselor who may change it, in the list and in the table', async () => {
  const patient = patientWith(0, ['LOW', '2024-03-04 07:00:00'])
  servers.faults.next(patientDetailEndpoints.getAction, { status: 500 })
  const app = await openPatientPage(0, patient)
  const readings = () => [...document.querySelectorAll<HTMLElement>('.reading-card')]
  await eventually(() => readings()[0]!.click())
  await app.tap('LOW') // in the table
  await eventually(() => document.querySelector<HTMLElement>('.reading-bubble')!.click())
  expect(`/${app.screen()}`).toBe(detail)

  await openPage(detail, reference(patient))
  await eventually(() => expect(readings()[1]?.getAttribute('role')).toBe('link'))
  readings()[1]?.click()
  await eventually(() => expect(app.screen()).toBe('pages/glucose/glucose-alter/glucose-alter'))
})

it('shows a reading as it stands after a change of which the counselor has heard nothing', async () => {
  const patient = patientWith(0, [5, '2024-03-04 07:00:00'])
  const app = await openPatientPage(0, patient)
  await eventually(() => document.querySelector<HTMLElement>('.reading-card[role=link]')!.click())
  await app.type('编辑您的起居生活', '散步')
  servers.faults.next(glucoseEndpoints.UpdateGlucoseData, { answerLost: true })
  readingsOf(patient)[0]!.xtsz = 5.5
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toContain('网络连接不稳定'))
  await app.tap('返回')
  await app.sees('5.5')
})

it('leads from a reading that is not normal to the latest record with drugs', async () => {
  const patient = patientWith(0, [12.5, '2024-03-04 07:00:00'], [5, '2024-03-03 07:00:00'])
  const cases = casesOf(patient)
  const withDrugs = casesOf(servers.world.users.sample('patient')).find(({ record }) => record.kou_fu_list.length)
  cases.splice(0)
  const app = await openApp(pageUrl(fullList, { yhbh: patient.userNumber, BbsuserId: patient.id }), { as: 'counselor' })
  await app.sees('12.5')
  expect(app.text().match(/用药信息/g)).toHaveLength(1)
  await app.tap('用药信息')
  await eventually(() => expect(app.toasts).toContain('暂无用药信息'))
  cases.push(withDrugs!)
  await app.tap('用药信息')
  await eventually(() =>
    expect(servers.sentTo(patientDetailEndpoints.binglixiangqing)).toMatchObject([{ nid: String(withDrugs?.nid) }]),
  )
})

it('has no blood pressure of a patient without a community account', async () => {
  const { userNumber: UserId } = patientWith(0)
  const app = await openApp(pageUrl(detail, { UserId, tabIndex: 1 }), { as: 'counselor' })
  await app.sees('暂无血压数据')
  await app.tap('更多血压数据')
  expect(app.toasts).toContain('该患者没有上传血压数据')
})

it('leads from the latest blood pressure to all of them and to a single one', async () => {
  const patient = patientWith(0)
  pressuresOf(patient).splice(0, Infinity, ...buildPressures(patient).slice(0, 1))
  const app = await openPatientPage(1, patient)
  await app.tap('更多血压数据')
  await eventually(() =>
    expect(servers.sentTo(doctorBloodPressureEndpoints.listPatientBloodPressures)).toEqual([
      { page: '1', pagesize: '3', bbsuserid: String(patient.id) },
      { page: '1', pagesize: '20', bbsuserid: String(patient.id) },
    ]),
  )
  await eventually(() => document.querySelector<HTMLElement>('.tab-screen .patient-pressure')!.click())
  await app.sees('收缩压')
})
