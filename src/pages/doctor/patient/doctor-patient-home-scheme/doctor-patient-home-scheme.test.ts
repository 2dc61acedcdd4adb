import { expect, it, vi } from 'vitest'
import { planInfoOf, reportsOf } from '../../../../../server/patientReport/data'
import { targetOf } from '../../../../../server/sugarPlan/data'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { openChatApp } from '../../../../../testing/openChatApp'
import { patientInfo } from '@/api/patientInfo'
import { patientReportEndpoints } from '@/api/patientReport'
import { sugarPlanEndpoints } from '@/api/sugarPlan'
import { pageUrl } from '@/platform/navigation'

vi.mock('@/components/pages/homeScheme/createScheme', async (load) => ({
  ...(await load<object>()),
  progressShown: () => Promise.resolve(),
}))

const route = '/pages/doctor/patient/doctor-patient-home-scheme/doctor-patient-home-scheme'

async function openAsCounselor(open = openApp) {
  const { users } = servers.world
  const { id: BbsuserId, phone, ssoId: SsoId } = users.sample('patient')
  const app = await open(pageUrl(route, { hzbh: phone, yhsj: phone, SsoId, BbsuserId }), { as: 'counselor' })
  await app.sees('综合评估')
  return app
}

it('stores what the counselor corrects in the report and in the record, and shows it', async () => {
  const record = planInfoOf(servers.world.users.sample('patient'))
  Object.assign(record, { lkxt: 5.9, bfz: '高血压,糖尿病足' }) // the record is newer than the report
  const before = { ...record }
  const app = await openAsCounselor()
  await app.tap('修改患者临床指标')
  await app.type('请输入收缩压', '158')
  servers.faults.next(patientReportEndpoints.CreatePatientReport, { answerLost: true })
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toHaveLength(1))
  await app.tap('保存')
  await app.sees('158mmHg')
  expect(app.toasts.at(-1)).toBe('保存成功')

  expect(record).toEqual({ ...before, ssyH: 158 })
  expect(reportsOf(servers.world.users.sample('patient')).map(({ ssyH }) => Number(ssyH))).toEqual([158])
})

it('leaves no slip of typing in the record that was mended before the report could be stored', async () => {
  const record = planInfoOf(servers.world.users.sample('patient'))
  const before = { ...record }
  const app = await openAsCounselor()
  await app.tap('修改患者临床指标')
  await app.type('请输入收缩压', '182')
  servers.faults.next(patientReportEndpoints.CreatePatientReport, { status: 500 })
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toHaveLength(1))
  await app.type('请输入收缩压', String(reportsOf(servers.world.users.sample('patient'))[0]?.ssyH))
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toBe('保存成功'))
  expect(record).toEqual(before)
})

it('leaves in the report and in the record what a colleague has corrected meanwhile', async () => {
  const patient = servers.world.users.sample('patient')
  const record = planInfoOf(patient)
  const [report] = reportsOf(patient)
  Object.assign(report ?? {}, { bfz: '' })
  record.bfz = '高血压'
  const app = await openAsCounselor()
  await app.tap('修改患者临床指标')
  await app.type('请输入收缩压', '182')
  await app.tap('无')
  await app.tap('糖尿病足')
  await app.tap('关闭')
  servers.faults.next(patientReportEndpoints.CreatePatientReport, { status: 500 })
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toHaveLength(1))

  Object.assign(report ?? {}, { thxhdb: 6.8 })
  Object.assign(record, { thxhdb: 6.8, bfz: `${record.bfz},青霉素过敏` })
  await app.type('请输入收缩压', '158')
  await app.tap('保存')
  await app.sees('158mmHg')
  expect(record).toMatchObject({ thxhdb: 6.8, ssyH: 158, bfz: '高血压,糖尿病足,青霉素过敏' })
  expect(reportsOf(patient)).toMatchObject([{ thxhdb: 6.8, ssyH: '158' }])
})

it('keeps both types of diabetes in the report and in the record when only a pressure is corrected', async () => {
  const patient = servers.world.users.sample('patient')
  const record = planInfoOf(patient)
  record.bx = '1型,2型'
  Object.assign(reportsOf(patient)[0] ?? {}, { bx: '1型糖尿病,2型糖尿病' })
  const app = await openAsCounselor()
  await app.tap('修改患者临床指标')
  await app.type('请输入收缩压', '158')
  await app.tap('保存')
  await app.sees('158mmHg')
  expect(reportsOf(patient)).toMatchObject([{ bx: '1型糖尿病,2型糖尿病' }])
  expect(record).toMatchObject({ bx: '1型,2型', ssyH: 158 })
})

it('says what holds when the report was stored and the record was not', async () => {
  const app = await openAsCounselor()
  await app.tap('修改患者临床指标')
  servers.faults.next(patientInfo.SugarManagerPlanSet, { status: 500 })
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toBe('方案已保存，但患者档案中的指标未更新'))
})

it('shows a patient their own report, whoever the link names', async () => {
  const { id } = servers.world.users.sample('counselor')
  const app = await openApp(pageUrl(route, { BbsuserId: id }), { as: 'patient' })
  await app.sees('综合评估')
  expect(servers.sentTo(patientReportEndpoints.GetPatientReport)).toEqual([
    { hzbh: servers.world.users.sample('patient').phone },
  ])
  expect(servers.sentTo(patientInfo.getyhbh)).toEqual([])
  expect(app.text()).not.toContain('发送方案到患者留言')
})

it('advises no patient to aim at a glucose of 0, by which some servers say that no target is set', async () => {
  const patient = servers.world.users.sample('patient')
  Object.assign(targetOf(patient), { cqdxt: 0, cqgxt: 0, chdxt: 0, chgxt: '0.0', refer: 0 })
  const app = await openApp(route, { as: 'patient' })
  await app.sees('空腹血糖：6.1~7.8')
})

it('neither judges nor shows as 0 what nobody has measured, also when the counselor saves the rest', async () => {
  const [report] = reportsOf(servers.world.users.sample('patient'))
  Object.assign(report ?? {}, { bx: null, bfz: null, rkxt: 0, rkxtName: '血糖偏低' })
  const app = await openAsCounselor()
  expect(app.text()).toContain('入院空腹血糖： -- 参考范围:4.4~7 离院')
  await app.tap('修改患者临床指标')
  await app.type('请输入体重', '70')
  expect(document.querySelector<HTMLInputElement>('[placeholder="请输入入院空腹血糖"]')?.value).toBe('')
  await app.tap('保存')
  await app.sees('70kg')
  expect(servers.sentTo(patientReportEndpoints.CreatePatientReport)).toMatchObject([
    { rkxt: 0, w: '70', bx: '', bfz: '' },
  ])
})

it('shows each value as it is stored, beside the verdict that it has', async () => {
  const [report] = reportsOf(servers.world.users.sample('patient'))
  Object.assign(report ?? {}, { rkxt: 6.96, rkxtName: '正常', lkxt: 7.04, lkxtName: '血糖偏高' })
  const app = await openAsCounselor()
  expect(app.text()).toMatch(/6\.96 mmol\/L.{0,30}正常.*7\.04 mmol\/L.{0,30}偏高/)
})

it('names one glucose target: that of the patient', async () => {
  Object.assign(targetOf(servers.world.users.sample('patient')), { cqdxt: 5, cqgxt: 8, chdxt: 6, chgxt: 11, refer: 0 })
  const app = await openApp(route, { as: 'patient' })
  await app.sees('空腹血糖：5.0~8.0')
  expect(app.text()).toMatch(/血糖控制目标.*空腹5\.0-8\.0mmol\/L\s*餐后6\.0-11\.0mmol\/L/)
})

it.each([
  ['a boy of 8', { age: 8, h: 128, w: 26, BMIName: '偏瘦' }, /1-2年一次/],
  ['a pregnant woman', { age: 30, sex: 2, bx: '妊娠糖尿病' }, /^(?!.*1-2年一次)/s], // her eyes have to be checked more often
] as const)('tells %s nothing on energy, weight, targets and exercise', async (_, change, eyeChecks) => {
  const patient = servers.world.users.sample('patient')
  Object.assign(reportsOf(patient)[0] ?? {}, change)
  const app = await openApp(route, { as: 'patient' })
  await app.sees('糖尿病并发症的防治与筛查')
  expect(app.text()).not.toMatch(/大卡|偏瘦|体重(正常|偏)|(18\.5|2\.8)~|60岁|目标|运动处方|控制体重|饮食运动/)
  expect(app.text()).toContain('注意预防低血糖')
  expect(app.text()).toMatch(eyeChecks)
})

it.each([
  ['a boy of 8', { age: 8 }, ['血糖偏低', '血糖偏低', '正常', '血糖偏高', '正常']],
  ['a pregnant woman', { age: 30, sex: 2, bx: '妊娠糖尿病' }, ['血糖偏低', '血糖偏高']],
  ['a man without diabetes', { bx: '前期与预防' }, ['血糖偏低', '血糖偏高']],
] as const)('marks a wrong glucose for %s, and calls normal only what is', async (_, change, verdicts) => {
  const patient = servers.world.users.sample('patient')
  patient.diabetesType = '' // only the report names the type
  Object.assign(reportsOf(patient)[0] ?? {}, change, {
    ...{ rkxt: 2.4, rkxtName: '血糖偏低', lkxt: 4.2, lkxtName: '血糖偏低' },
    ...{ rcxt2: 9.5, rcxt2Name: '正常', lcxt2: 12, lcxt2Name: '血糖偏高', thxhdb: 6.8, thxhdbName: '正常' },
  })
  const app = await openApp(route, { as: 'patient' })
  await app.sees('综合评估')
  const [glucose = ''] = /入院空腹血糖.*舒张压（低压）/s.exec(app.text()) ?? []
  expect([...glucose.matchAll(/评估结果:(\S+)/g)].map(([, verdict]) => verdict)).toEqual(verdicts)
})

it.each(['patient', 'counselor'] as const)('knows a pregnancy by the profile, too, for a %s', async (as) => {
  const patient = servers.world.users.sample('patient')
  Object.assign(reportsOf(patient)[0] ?? {}, { age: 30, sex: 2, bx: '2型糖尿病' })
  patient.diabetesType = '妊娠型'
  const app = as === 'patient' ? await openApp(route, { as }) : await openAsCounselor()
  await app.sees('注意预防低血糖')
  expect(app.text()).not.toMatch(/大卡|体重(正常|偏)|参考范围|运动处方|控制体重|饮食运动/)
})

it('knows a pregnancy by its target, too, where the report names the diabetes that the woman had before', async () => {
  const patient = servers.world.users.sample('patient')
  Object.assign(reportsOf(patient)[0] ?? {}, { age: 30, sex: 2, bx: '2型糖尿病' })
  Object.assign(targetOf(patient), { cqdxt: 3.9, cqgxt: 5.3, chdxt: 4.4, chgxt: 6.7, refer: 4 })
  const app = await openApp(route, { as: 'patient' })
  await app.sees('空腹血糖：3.9~5.3')
  expect(app.text()).not.toMatch(/大卡|体重(正常|偏)|参考范围|运动处方|控制体重|饮食运动/)
})

it('gives a woman no general advice as long as nobody knows whether her target is one for a pregnancy', async () => {
  Object.assign(reportsOf(servers.world.users.sample('patient'))[0] ?? {}, { age: 30, sex: 2 })
  servers.faults.next(sugarPlanEndpoints.getPatientSugarRange, { status: 500 })
  const app = await openApp(route, { as: 'patient' })
  await app.sees('居家血糖监测处方建议')
  expect(app.text()).not.toMatch(/大卡|运动处方|控制体重/)
  await app.tap('重试')
  await app.sees('运动处方')
})

it('shows nothing before it is known which advice fits, so that none pushes away what is being read', async () => {
  servers.faults.next(sugarPlanEndpoints.getPatientSugarRange, { delayMs: 300 })
  const app = await openApp(route, { as: 'patient' })
  await app.sees('入院空腹血糖')
  expect(app.text()).toContain('参考范围')
})

it('offers no correction of a report that is known to be old', async () => {
  const app = await openAsCounselor()
  await app.tap('修改患者临床指标')
  await app.type('请输入收缩压', '158')
  servers.faults.next(patientReportEndpoints.GetPatientReport, { delayMs: 1 }) // the request of the saving itself
  servers.faults.next(patientReportEndpoints.GetPatientReport, { status: 500 })
  await app.tap('保存')
  await app.sees('加载失败')
  const link = () =>
    [...document.querySelectorAll('button')].find((one) => one.textContent.includes('修改患者临床指标'))
  expect(link()?.disabled).toBe(true)
  await app.tap('重试')
  await app.sees('158mmHg')
  expect(link()?.disabled).toBe(false)
})

it('counts as sent to the patient once the hub has accepted it', async () => {
  const app = await openAsCounselor(openChatApp)
  servers.faults.next('/SendCardAsync', { code: 500, tips: '对方已解除绑定' })
  await app.tap('发送方案到患者留言')
  await eventually(() => expect(app.toasts).toEqual(['对方已解除绑定']))
  await app.tap('发送方案到患者留言')
  await eventually(() => expect(app.toasts.slice(1)).toEqual(['发送成功']))
})
