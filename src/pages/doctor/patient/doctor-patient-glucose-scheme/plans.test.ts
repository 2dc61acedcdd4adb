import { expect, it, vi } from 'vitest'
import { pressurePlanOf } from '../../../../../server/bloodPressure/data'
import { testPlanOf } from '../../../../../server/sugarPlan/data'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { openPatientPage } from '../../../../../testing/openPatientPage'
import { doctorBloodPressureEndpoints } from '@/api/doctorBloodPressure'
import { usualSlots } from '@/api/glucoseTimeSlots'
import { patientDetailEndpoints } from '@/api/patientDetail'
import { patientInfo, type TransferPatientInfo } from '@/api/patientInfo'
import { sugarPlanEndpoints } from '@/api/sugarPlan'
import { events } from '@/common/events'
import { setDoctorPatientDetailPermisson, state } from '@/common/stateStore'
import { clear } from '@/common/storage'
import { pageUrl } from '@/platform/navigation'

// The chat hub never answers, so nobody knows whether the patient hears of the new plan.
vi.mock('@/common/chatClient', async (load) => ({
  ...(await load<object>()),
  SendCard: () => new Promise(() => undefined),
}))

it('saves the weekly glucose tests with all that their server keeps there', async () => {
  const [, days] = testPlanOf(servers.world.users.sample('patient'))
  days.forEach((day, index) =>
    Object.assign(day, {
      WeekId: index + 1,
      TimeLimits: [
        { Id: 10 + index, TimeLimitName: '凌晨', Value: 0 },
        { Id: 20 + index, TimeLimitName: '早餐前', Value: 1 },
      ],
    }),
  )
  const loaded = structuredClone(days)
  const app = await openPatientPage()
  await app.tap('血糖监测方案')
  await app.tap('周二凌晨测量')
  servers.faults.next(sugarPlanEndpoints.SetWeekSuggest, { delayMs: 100 })
  await app.tap('保存方案')
  await app.tap('周二凌晨测量')
  expect(app.toasts).toContain('保存成功') // until then the form is locked
  const [first, second, ...others] = loaded
  const changed = { ...second, TimeLimits: [{ Id: 11, TimeLimitName: '凌晨', Value: true }, second?.TimeLimits[1]] }
  expect(servers.sentTo(sugarPlanEndpoints.SetWeekSuggest)).toEqual([[first, changed, ...others]])

  await app.tap('保存方案')
  await eventually(() => expect(servers.sentTo(sugarPlanEndpoints.SetWeekSuggest)).toHaveLength(2))
})

it('leaves in both plans what another phone has planned meanwhile, and shows it', async () => {
  const patient = servers.world.users.sample('patient')
  const planned = (day: number, time: string) =>
    testPlanOf(patient)[1][day]?.TimeLimits.find(({ TimeLimitName }) => TimeLimitName === time)
  const isChecked = (name: string) => document.querySelector(`[aria-label="${name}"]`)?.getAttribute('aria-checked')
  const app = await openPatientPage(1)
  await app.tap('星期二下午测量')
  const evening = { WeekId: 3, WeekName: '星期三', TimeRangeId: 3, NeedTest: 1 }
  pressurePlanOf(patient).plans = [evening] // another phone has removed all other tests
  await app.tap('保存控血压方案')
  await eventually(() => expect(pressurePlanOf(patient).plans).toHaveLength(2))
  expect(pressurePlanOf(patient).plans).toMatchObject([{ WeekId: 2, TimeRangeId: 2 }, evening])
  await eventually(() => expect(isChecked('星期三晚上测量')).toBe('true'))

  await app.tap('血糖监测方案')
  await app.tap('周二凌晨测量')
  Object.assign(planned(3, '午餐后') ?? {}, { Value: true })
  Object.assign(planned(3, '早餐前') ?? {}, { Value: false })
  await app.tap('保存方案')
  await eventually(() => expect(planned(1, '凌晨')?.Value).toBe(true))
  expect([planned(3, '午餐后')?.Value, planned(3, '早餐前')?.Value]).toEqual([true, false])
  await eventually(() => expect(isChecked('周四午餐后测量')).toBe('true'))
})

it('plans a test under the name that the counselor reads above it, in whatever order a day has them', async () => {
  const plan = testPlanOf(servers.world.users.sample('patient'))
  plan[1][1]?.TimeLimits.reverse()
  plan[1][2]?.TimeLimits.shift()
  const app = await openPatientPage()
  await app.tap('血糖监测方案')
  for (const day of ['周二', '周三']) await app.tap(`${day}凌晨测量`)
  servers.faults.next(sugarPlanEndpoints.WeekSuggest, { body: '{"code":0,"data":null}' })
  await app.tap('保存方案')
  await eventually(() => expect(app.toasts.at(-1)).toBe('方案读取失败，没有保存')) // an empty plan must not be sent
  await app.tap('保存方案')
  await eventually(() => expect(app.toasts.at(-1)).toBe('保存成功'))
  const plannedOn = (day: number) =>
    new Set(plan[1][day]?.TimeLimits.filter(({ Value }) => Value).map(({ TimeLimitName }) => TimeLimitName))
  expect([plannedOn(1), plannedOn(2)]).toEqual([
    new Set(['凌晨', '早餐前', '午餐后']),
    new Set(['凌晨', '早餐前', '早餐后', '睡前']),
  ])
})

it('shows the remark on the plan again after a login that had ended', async () => {
  const app = await openPatientPage()
  await app.tap('血糖监测方案')
  const remark = '备注：餐后血糖从吃第一口饭开始计时，两小时后再测。'
  await app.sees(remark)
  clear()
  events.emit('LoginOut', {})
  await eventually(() => expect(app.text()).not.toContain(remark))
  servers.signIn('counselor')
  events.emit('refreshIndexPage', {})
  await app.sees(remark)
})

it('saves the planned blood-pressure tests, whichever way their server writes them', async () => {
  const plan = pressurePlanOf(servers.world.users.sample('patient'))
  const entry = (TimeRangeId: number, NeedTest: number | boolean) => ({
    ...{ WeekId: 1, WeekName: '星期一', Id: TimeRangeId + 6 },
    ...{ TimeRangeId, NeedTest },
  })
  plan.plans = [entry(1, true), entry(2, 0), entry(3, 1)]
  const app = await openPatientPage(1)
  await app.tap('星期一下午测量')
  await app.tap('星期一晚上测量')
  await app.tap('保存控血压方案')
  await eventually(() => expect(app.toasts).toContain('保存成功'))
  expect(servers.sentTo(doctorBloodPressureEndpoints.setBRTestPlan)).toMatchObject([
    { plans: [entry(1, 1), entry(2, true)] },
  ])
})

it('plans a test anew after all were taken out, where the server then has no plan any more', async () => {
  const { getBRTestPlan, setBRTestPlan } = doctorBloodPressureEndpoints
  const body = '{"code":0,"data":{"plans":[{"WeekId":2,"TimeRangeId":2,"NeedTest":1}]}}'
  servers.faults.next(getBRTestPlan, { body, times: 2 })
  const app = await openPatientPage(1)
  await app.tap('星期二下午测量')
  await app.tap('保存控血压方案')
  await eventually(() => expect(app.toasts).toEqual(['保存成功']))
  servers.faults.next(getBRTestPlan, { body: '{"code":0,"data":null}', times: 10 })
  await app.tap('星期二下午测量')
  await app.tap('保存控血压方案')
  await eventually(() => expect(servers.sentTo(setBRTestPlan)).toHaveLength(2))
  expect(servers.sentTo(setBRTestPlan)).toMatchObject([{ plans: [] }, { plans: [{ WeekId: 2, TimeRangeId: 2 }] }])
})

it('plans the first blood-pressure test of a patient for whom the server has no plan', async () => {
  const { getBRTestPlan, setBRTestPlan } = doctorBloodPressureEndpoints
  servers.faults.next(getBRTestPlan, { body: '{"code":0,"data":null}', times: 2 })
  const app = await openPatientPage(1)
  await app.tap('星期二下午测量')
  await app.tap('保存控血压方案')
  await eventually(() => expect(app.toasts).toEqual(['保存成功']))
  expect(servers.sentTo(setBRTestPlan)).toMatchObject([{ plans: [{ WeekId: 2, TimeRangeId: 2 }] }])
})

it('never gives patients a day in which a period begins nowhere', async () => {
  const { patientdetailGetSugarTimeSlot: read, patientdetailSetMyPatientSugarTimeSlot: saved } = patientDetailEndpoints
  servers.faults.next(read, { body: '{"code":0,"data":null}' })
  const app = await openPatientPage()
  await app.tap('血糖监测方案')
  await app.tap('应用于所有人')
  expect(app.toasts).toEqual(['请设置凌晨的开始时间'])
  expect(servers.sentTo(saved)).toEqual([])
})

it('sets the day of all patients without naming the one whose day it was', async () => {
  const { patientdetailGetSugarTimeSlot: read, patientdetailSetMyPatientSugarTimeSlot: saved } = patientDetailEndpoints
  const data = { ...usualSlots, patbbsid: 20003 }
  servers.faults.next(read, { body: JSON.stringify({ code: 0, data }) })
  const app = await openPatientPage()
  await app.tap('血糖监测方案')
  await app.tap('应用于所有人')
  await app.tap('确认')
  await eventually(() => expect(servers.sentTo(saved)).toEqual([usualSlots]))
})

it("sets only the target of a patient without an account: all else would be nobody's", async () => {
  const info = { BbsuserId: '0', UserId: servers.world.users.sample('patient').userNumber } as TransferPatientInfo
  const permissions = { ...state.doctorPatientDetailPermisson, permission_schemes: true, permission_target: true }
  setDoctorPatientDetailPermisson(permissions)
  const route = '/pages/doctor/patient/doctor-patient-glucose-scheme/doctor-patient-glucose-scheme'
  const app = await openApp(pageUrl(route, { info }), { as: 'counselor' })
  await app.sees('保存控糖目标')
  await eventually(() => expect(app.text().match(/该患者未绑定手机号/g)).toHaveLength(3))
  expect(app.text()).not.toContain('保存方案')
  await app.tap('智能生成个性化方案')
  await eventually(() => expect(app.text()).toBe('温馨提示 该患者未绑定手机号,某些功能不可用 确定'))
  expect(servers.sentTo(patientInfo.SugarManagerPlanGetPatientInfo)).toEqual([])
})

it.each([
  ['permission_schemes', '保存方案'],
  ['permission_target', '保存控糖目标'],
] as const)('offers with %s alone only %s', async (permission, offered) => {
  const patient = servers.world.users.sample('patient')
  const info = { BbsuserId: patient.id, UserId: patient.userNumber } as unknown as TransferPatientInfo
  const none = { ...state.doctorPatientDetailPermisson, permission_schemes: false, permission_target: false }
  setDoctorPatientDetailPermisson({ ...none, [permission]: true })
  const route = '/pages/doctor/patient/doctor-patient-glucose-scheme/doctor-patient-glucose-scheme'
  const app = await openApp(pageUrl(route, { info }), { as: 'counselor' })
  await app.sees(offered)
  await app.sees('妊娠')
  expect(['保存方案', '保存控糖目标'].filter((text) => app.text().includes(text))).toEqual([offered])
  const test = () => document.querySelector('[aria-label="周二凌晨测量"]')?.getAttribute('aria-checked')
  const before = test()
  await app.tap('周二凌晨测量') // works without the permission to save, too
  expect([before, test()].sort()).toEqual(['false', 'true'])
})
