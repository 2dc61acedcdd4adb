/*
 * Runs the cards for glucose and blood pressure targets against the test servers. The tests change
 * the server's stored target directly, type into the boxes of the open page, save, and then
 * compare the toasts, the requests and the stored values. Where a test changes the target decides
 * what it means: before the page opens it is the starting state, afterwards it is a colleague's
 * change.
 */
import { expect, it } from 'vitest'
import { pressureTargetOf } from '../../../../../../server/bloodPressure/data'
import { targetOf } from '../../../../../../server/sugarPlan/data'
import { eventually, servers } from '../../../../../../testing/app'
import { openPatientPage } from '../../../../../../testing/openPatientPage'
import { doctorBloodPressureEndpoints } from '@/api/doctorBloodPressure'
import { doctorGlucoseEndpoints } from '@/api/doctorGlucose'
import { groupTargets } from '@/api/patientGroupSetting'
import type { TransferPatientInfo } from '@/api/patientInfo'
import { sugarPlanEndpoints } from '@/api/sugarPlan'
import { bbsuserId, numeric, userId } from '@/common/ids'
import { postNew } from '@/common/request'
import { openPage, pageUrl } from '@/platform/navigation'

/**
 * The bounds are in order, so the user number 0 is what the request is refused for.
 */
const nobodysTarget = { yhbh: numeric(userId(0)), refer: 0, cqd: 4, cqg: 7, chd: 4, chg: 10 }

/** The boxes of the card in front: low and high of the first range, then of the second. */
const boxes = () => [...document.querySelectorAll<HTMLInputElement>('.range-steppers input')]

/**
 * Setting a value from code fires no events, so the input and blur that a user would cause are
 * dispatched by hand.
 */
function type(box: HTMLInputElement | undefined, text: string): void {
  if (!box) throw new Error('There is no such box')
  box.value = text
  box.dispatchEvent(new Event('input', { bubbles: true }))
  box.dispatchEvent(new Event('blur'))
}

// Each row holds the save button, the tab, what is tapped first, the endpoint, the text typed at
// the end and the part of the request that it must produce.
it.each([
  ['保存控糖目标', 0, ['自定义'], sugarPlanEndpoints.SetBloodSugarHighLowValue, '4.4', { cqd: 4.4 }],
  ['保存控血压目标', 1, [], doctorBloodPressureEndpoints.setBRStandard, '95', { highMin: 95 }],
] as const)(
  '%s: a bound that was cleared is asked for, never saved as 0',
  async (save, tabIndex, taps, saved, text, sent) => {
    const app = await openPatientPage(tabIndex)
    for (const name of taps) await app.tap(name)
    await eventually(() => expect(boxes()).toHaveLength(4))

    // Number('') is 0, so a cleared lowest value would pass as a range from 0 if empty texts were
    // not looked for first.
    type(boxes()[0], '')
    await app.tap(save)
    expect(app.toasts).toEqual(['请填写最低值和最高值'])
    expect(servers.sentTo(saved)).toEqual([])

    type(boxes()[0], text)
    await app.tap(save)
    await eventually(() => expect(app.toasts.at(-1)).toBe('保存成功'))
    expect(servers.sentTo(saved)).toMatchObject([sent])
  },
)

// Each row holds the box in which the colleague's change must appear, that change, the expected
// toasts and the expected requests.
it.each([
  [
    'keeps the limit that a colleague has raised meanwhile',
    2,
    { lowMin: 65 },
    ['保存成功'],
    [{ highMax: 135, lowMin: 65 }],
  ],
  ['is checked again with what a colleague has changed', 0, { highMin: 140 }, ['最低值应小于最高值'], []],
])('a changed target %s', async (_, box, raised, toasts, sent) => {
  const stored = pressureTargetOf(servers.world.users.sample('patient'))
  stored.target = { highMin: 80, highMax: 130, lowMin: 60, lowMax: 80 }
  const app = await openPatientPage(1)
  await eventually(() => expect(boxes()).toHaveLength(4))
  type(boxes()[1], '135')
  // The page has already loaded 80-130 and holds a typed 135. With lowMin 65 the two changes go
  // together and both are sent; with highMin 140 the merged range would be 140-135, so nothing is
  // sent.
  stored.target = { ...stored.target, ...raised }
  await app.tap('保存控血压目标')
  await eventually(() => expect(app.toasts).toEqual(toasts))
  // The colleague's value shows in its box in both cases, also when the save was refused.
  expect([boxes()[box]?.value]).toEqual(Object.values(raised).map(String))
  expect(servers.sentTo(doctorBloodPressureEndpoints.setBRStandard)).toMatchObject(sent)
})

it('names both ranges of a preset that a colleague has chosen before it is taken back', async () => {
  const stored = targetOf(servers.world.users.sample('patient'))
  const app = await openPatientPage(0)
  await eventually(() => expect(boxes()).toHaveLength(4))
  type(boxes()[1], '6.5')
  // These are the values of preset 4, written into the stored object after the page has loaded its
  // own.
  Object.assign(stored, { cqdxt: 3.9, cqgxt: 5.3, chdxt: 4.4, chgxt: 6.7, refer: 4 })
  await app.tap('保存控糖目标')
  // The second range stays 3.9-10.0 instead of taking the preset's 4.4-6.7: own values replace a
  // preset as a whole, so the question has to name both ranges.
  await app.sees('对方改为：\n空腹/餐前 3.9-5.3\n餐后2小时 4.4-6.7\n保存后为：\n空腹/餐前 3.9-6.5\n餐后2小时 3.9-10.0')
})

it("goes back to the counselor's own values after a preset whose answer was lost", async () => {
  const stored = targetOf(servers.world.users.sample('patient'))
  Object.assign(stored, { cqdxt: '3.9', cqgxt: '7.0', chdxt: '3.9', chgxt: '10.0', refer: 0 })
  const app = await openPatientPage(0)
  await app.tap('严格')
  // The server carries out the request and only its answer is lost, which is why the stored number
  // still becomes 3 below.
  servers.faults.next(sugarPlanEndpoints.SetBloodSugarHighLowValue, { answerLost: true })
  await app.tap('保存控糖目标')
  await eventually(() => expect(stored.refer).toBe(3))
  await app.tap('自定义')
  await app.tap('保存控糖目标')
  await eventually(() => expect(app.toasts.at(-1)).toBe('保存成功'))
  // The values from before the preset return, not the strict 6.1 and 7.8 that are stored by now.
  expect(stored).toMatchObject({ cqgxt: '7.0', chgxt: '10.0', refer: 0 })
})

it('asks for a bound that the server does not know, and makes none up', async () => {
  pressureTargetOf(servers.world.users.sample('patient')).target = {
    highMin: undefined,
    highMax: 130,
    lowMin: 70,
    lowMax: 80,
  }
  const app = await openPatientPage(1)
  await app.tap('保存控血压目标')
  // The unknown bound shows as an empty box, and the save stops at it.
  expect(boxes().map(({ value }) => value)).toEqual(['', '130', '70', '80'])
  expect(app.toasts).toEqual(['请填写最低值和最高值'])
})

it("refuses the pressures of a target that stand in each other's places", async () => {
  const app = await openPatientPage(1)
  await eventually(() => expect(boxes()).toHaveLength(4))
  // Both ranges rise, 60-90 and 90-140, so the check of each range passes. Only comparing systolic
  // 60 with diastolic 90 finds the mistake.
  for (const [index, text] of ['60', '90', '90', '140'].entries()) type(boxes()[index], text)
  await app.tap('保存控血压目标')
  expect(app.toasts).toEqual(['收缩压应高于舒张压'])
  expect(servers.sentTo(doctorBloodPressureEndpoints.setBRStandard)).toEqual([])
})

it('sets no pressure from 0 to 300 as normal for a patient whose target the counselor sets by half', async () => {
  pressureTargetOf(servers.world.users.sample('patient')).target = null
  const app = await openPatientPage(1)
  await eventually(() => expect(boxes()).toHaveLength(4))
  // Only the systolic range is filled in; the diastolic boxes stay empty and block the save.
  for (const [box, text] of [
    [0, '90'],
    [1, '130'],
  ] as const)
    type(boxes()[box], text)
  await app.tap('保存控血压目标')
  expect(app.toasts).toEqual(['请填写最低值和最高值'])
  expect(servers.sentTo(doctorBloodPressureEndpoints.setBRStandard)).toEqual([])
})

it.each([false, true])('shows a target that was set on the screen above; answer lost: %s', async (answerLost) => {
  const app = await openPatientPage()
  await app.sees('保存控糖目标')
  await app.tap('血糖监测方案')
  await app.tap('妊娠')
  // The fault has to be set before the tap, as it applies to the next request to this endpoint.
  if (answerLost) servers.faults.next(sugarPlanEndpoints.SetBloodSugarHighLowValue, { answerLost })
  await app.tap('保存控糖目标')
  await eventually(() => expect(app.toasts).toHaveLength(1))
  await app.tap('返回')
  // This is the second range of the preset 妊娠, seen on the first screen after going back.
  await app.sees('4.4 - 6.7')
  expect(app.screen()).toContain('doctor-patient-detail')
})

it('leaves what is typed for one patient while the target of another is set over it', async () => {
  const { users } = servers.world
  const other = users.patientsOf(users.sample('counselor')).find(({ id }) => id !== users.sample('patient').id)
  if (!other) throw new Error('The counselor has one patient only')
  const app = await openPatientPage()
  await app.tap('自定义')
  await eventually(() => expect(boxes()).toHaveLength(4))
  type(boxes()[1], '6.6')

  const info = { BbsuserId: other.id, UserId: other.userNumber } as TransferPatientInfo
  const scheme = '/pages/doctor/patient/doctor-patient-glucose-scheme/doctor-patient-glucose-scheme'
  // The other patient's screen opens above the first one, whose typed 6.6 has to survive until the
  // return.
  await openPage(pageUrl(scheme, { info }))
  await app.tap('妊娠')
  await app.tap('保存控糖目标')
  await eventually(() => expect(app.toasts).toContain('保存成功'))
  await app.tap('返回')
  await app.tap('保存控糖目标')
  // Compared as a number, since stored bounds may be texts or numbers.
  await eventually(() => expect(Number(targetOf(users.sample('patient')).cqgxt)).toBe(6.6))
})

it('neither asks nor saves anything for the user number 0, which all patients without a meter share', async () => {
  // Has to happen before the page opens, so that it loads the patient with the number 0.
  servers.world.users.sample('patient').userNumber = numeric(userId(0))
  const app = await openPatientPage()
  await app.sees('该患者未绑定血糖仪,某些功能不可用')
  await app.sees('近期血糖 分享 暂无数据')
  // Posting directly, without the card, shows that the request itself is refused and not just the
  // button.
  await expect(postNew(sugarPlanEndpoints.SetBloodSugarHighLowValue, nobodysTarget)).rejects.toThrow('no yhbh')
  const { Doctor_BloodSugarData } = doctorGlucoseEndpoints
  const { getConsultantSugarRange, SetBloodSugarHighLowValue } = sugarPlanEndpoints
  for (const kept of [Doctor_BloodSugarData, getConsultantSugarRange, SetBloodSugarHighLowValue])
    expect(servers.sentTo(kept)).toEqual([])
})

it('shows the values that were set for the whole group of a patient, and sends them back as they came', async () => {
  // This group target has the number 1 but 7.8-10 and 7.8-13.9, whereas the patient's preset 1 has
  // 3.9-10.0 and 3.9-13.9. The form therefore treats it as own values.
  Object.assign(targetOf(servers.world.users.sample('patient')), groupTargets[0])
  const app = await openPatientPage()
  await app.sees('保存控糖目标')
  await eventually(() => expect(boxes().map(({ value }) => Number(value))).toEqual([7.8, 10, 7.8, 13.9]))
  const sent = () => servers.sentTo(sugarPlanEndpoints.SetBloodSugarHighLowValue)
  await app.tap('保存控糖目标')
  // Untouched, the target keeps its stored number 1. After the change to 9 below it is sent as the
  // counselor's own, with refer 0.
  await eventually(() => expect(sent()).toMatchObject([{ cqd: 7.8, cqg: 10, chd: 7.8, chg: 13.9, refer: 1 }]))
  type(boxes()[1], '9')
  await app.tap('保存控糖目标')
  await eventually(() => expect(sent().at(-1)).toMatchObject({ cqg: 9, refer: 0 }))
})

it('neither asks nor saves anything for the account 0, which is that of nobody', async () => {
  const { userNumber } = servers.world.users.sample('patient')
  // The user number stays valid, so only the account is that of nobody.
  const app = await openPatientPage(1, { id: bbsuserId(0), userNumber })
  await app.sees('控血压目标 根据患者实际情况,设置患者的血压目标 该患者未绑定手机号,某些功能不可用')
  await app.sees('近期血压 暂无血压数据')
  const { listPatientBloodPressures, getBRStandard, setBRStandard, getBRTestPlan } = doctorBloodPressureEndpoints
  const target = { patbbs: bbsuserId(0), highMin: 90, highMax: 140, lowMin: 60, lowMax: 90 }
  await expect(postNew(setBRStandard, target)).rejects.toThrow('no patbbs')
  for (const kept of [listPatientBloodPressures, getBRStandard, setBRStandard, getBRTestPlan])
    expect(servers.sentTo(kept)).toEqual([])
})
