import { expect, it, onTestFinished, vi } from 'vitest'
import { createReading, readingsOf } from '../../../../server/glucose/data'
import { insulinOrdersOf, physiqueOf, recommendedOf } from '../../../../server/insulinPlan/data'
import { careOf } from '../../../../server/patientGroup/care'
import { eventually, openApp, servers } from '../../../../testing/app'
import type { GlucoseRecord } from '@/api/glucose'
import { insulinPlanEndpoints } from '@/api/insulinPlan'
import { events } from '@/common/events'
import { pageUrl } from '@/platform/navigation'

const patient = () => servers.world.users.sample('patient')

async function openAssistant(firstSeen = '暂时没有决策方案数据', name?: string) {
  const { id: BbsuserId, userNumber: UserId } = patient()
  const route = '/pages/doctor/insulin-decision-ai/insulin-decision-ai-main/insulin-decision-ai-main'
  const app = await openApp(pageUrl(route, { BbsuserId, UserId, name }), { as: 'counselor' })
  await app.sees(firstSeen)
  return app
}

const addReading = (time: string, change?: Partial<GlucoseRecord>) =>
  readingsOf(patient()).unshift({
    ...createReading({ id: 1, patient: patient(), value: 15.2, period: '早餐后', time }),
    ...change,
  })

it('names the patient for whom doses are proposed, not how they came', async () => {
  careOf(patient()).remark = '扫码绑定'
  const app = await openAssistant()
  await app.sees(patient().name)
  expect(app.text()).not.toContain('扫码绑定')
})

it('names the patient beside a remark that others share, and the day and owner of each glucose value', async () => {
  careOf(patient()).remark = '控糖营二期学员'
  addReading('2023-12-05 08:30:00', { belong: '非本人' })
  const app = await openAssistant(`控糖营二期学员（${patient().name}）`)
  await app.sees('早餐后 2023-12-05 非本人')
})

it('calls a plan outdated by what was measured, injected or recorded after it, also when it is opened again', async () => {
  const note = '患者资料已更改，请重新生成'
  const [dose] = insulinOrdersOf(patient())
  if (!dose) throw new Error('no dose')
  dose.PrescribedTime = '2024-03-05 22:00:00' // a dose that is planned for tonight
  let app = await openAssistant()
  await app.tap('生成胰岛素智能决策方案')
  await app.tap('确定')
  expect(app.text()).not.toContain(note)

  events.emit('EVENT_SAVE_INSULIN', {}) // somebody has entered another dose, say this morning's
  await app.sees(note)
  app = await openAssistant(note)
  await app.tap('生成胰岛素智能决策方案')
  await app.tap('确定')
  expect(app.text()).not.toContain(note)

  vi.setSystemTime(new Date('2024-03-05T12:00:00'))
  addReading('2024-03-05 11:30:00')
  await openAssistant(note)
  readingsOf(patient()).shift()
  dose.PrescribedTime = '2024-03-05 11:40:00'
  await openAssistant(note)
})

it('shows only what the server recommends for this patient, and why it recommends nothing', async () => {
  const app = await openAssistant()
  const { latest } = physiqueOf(patient())
  physiqueOf(patient()).latest = null
  await app.tap('生成胰岛素智能决策方案')
  await app.sees('请先完善患者的个人信息')
  await app.tap('确定')
  expect(app.text()).toContain('暂时没有决策方案数据')

  physiqueOf(patient()).latest = latest
  await app.tap('生成胰岛素智能决策方案')
  await app.tap('确定') // closes the sheet with the plans
  expect(app.text()).toContain('基础+餐时胰岛素方案')
})

it('shows the plans that a colleague has had reckoned since in place of its own', async () => {
  const app = await openAssistant()
  await app.tap('生成胰岛素智能决策方案')
  await app.tap('确定')
  const recommended = recommendedOf(patient())
  recommended.plans = recommended.plans.map((plan) => ({ ...plan, PlanDate: '2024-03-06 08:07:30' }))
  await app.tap('更多胰岛素数据')
  await app.tap('返回')
  await app.sees('推荐时间：2024-03-06 08:07 ')
})

it('neither saves the weight of yesterday again nor shows it, or the plans made of it, as the present ones', async () => {
  const kept = physiqueOf(patient())
  const app = await openAssistant()
  await app.tap('生成胰岛素智能决策方案')
  await app.tap('确定') // closes the sheet with the plans
  expect(app.text()).not.toContain('请重新生成')
  await app.tap('72kg')
  await app.type('请输入病史信息', '冠心病')
  kept.latest = kept.latest && { ...kept.latest, HeightCm: null, WeightKg: 55.5 } // weighed by a colleague
  await app.tap('保存')
  await app.sees('55.5kg')
  expect(kept.latest).toMatchObject({ HeightCm: patient().heightCm, WeightKg: 55.5, PastMedicalHistory: '冠心病' })
  await app.sees('患者资料已更改，请重新生成')

  servers.faults.next(insulinPlanEndpoints.getUserLatestPhysique, { status: 500 })
  events.emit('EVENT_SAVE_INSULIN_USERINFO', {})
  await app.sees('加载失败')
  await app.tap('生成胰岛素智能决策方案')
  await app.tap('确定')
  expect(app.text()).not.toContain('请重新生成')
})

it('names the patient as the screen before did where the server has no name', async () => {
  patient().name = ''
  const app = await openAssistant(undefined, '王伟')
  await app.tap('72kg')
  await app.sees('名字 王伟')
})

it('asks for a day that the server does not know, before it proposes doses', async () => {
  const kept = physiqueOf(patient())
  kept.latest = kept.latest && { ...kept.latest, BirthDate: '0001-01-01T00:00:00' }
  const app = await openAssistant()
  await app.tap('72kg')
  await app.tap('保存')
  await app.sees('请选择出生日期')
  expect(servers.sentTo(insulinPlanEndpoints.createPhysiqueInfo)).toEqual([])
})

it('takes back a weight that was stored without an answer', async () => {
  const app = await openAssistant()
  await app.tap('72kg')
  await app.type('请输入体重', '27')
  servers.faults.next(insulinPlanEndpoints.createPhysiqueInfo, { answerLost: true })
  await app.tap('保存')
  await eventually(() => expect(physiqueOf(patient()).latest?.WeightKg).toBe(27))
  await app.type('请输入体重', '72')
  await app.tap('保存')
  await app.sees('生成胰岛素智能决策方案')
  expect(physiqueOf(patient()).latest?.WeightKg).toBe(72)
})

it('shows what the patient measures while the counselor weighs a plan', async () => {
  const app = await openAssistant()
  addReading('2024-03-05 09:58:00', { xtsz: 2.9 })
  events.emit('readingsCame', {})
  await app.sees('2.9')
})

it('records a dose once and as it was typed last though an answer was lost, and takes one out', async () => {
  insulinOrdersOf(patient()).length = 0
  const app = await openAssistant()
  await app.tap('更多胰岛素数据')
  await app.tap('新增胰岛素执行结果')
  await app.sees(patient().name)
  await app.type('请输入内容', '门冬胰岛素注射液')
  await app.type('请输入使用计量', '0')
  await app.tap('保存')
  expect(app.toasts).toEqual(['请输入有效的使用计量'])
  await app.type('请输入使用计量', '5。5')
  await app.type('请输入用量单位', 'U')
  for (const time of ['注射时间', '执行时间段开始时间', '执行时间段结束时间']) {
    await app.tap(time)
    if (time === '执行时间段结束时间') await app.tap('2023年')
    await app.tap('确认')
  }
  await app.tap('保存')
  expect(app.toasts.at(-1)).toBe('结束时间不能早于开始时间')
  await app.tap('执行时间段结束时间')
  await app.tap('2025年')
  await app.tap('确认')
  servers.faults.next(insulinPlanEndpoints.createInsulinDrugorder, { answerLost: true })
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toHaveLength(3))
  await app.type('请输入使用计量', '6.5')
  await Promise.all([app.tap('保存'), app.tap('保存')])
  await app.sees('6.5U')
  expect(insulinOrdersOf(patient())).toMatchObject([
    { DosagePerUse: 6.5, Unit: 'U', EndTime: expect.stringMatching(/^2025-03-05/) },
  ])

  await app.tap('门冬胰岛素注射液')
  await app.tap('删除')
  await app.tap('确定')
  await app.sees('暂无数据')
  await app.tap('返回')
  await eventually(() => expect(app.text()).not.toContain('6.5U'))
})

it('knows a dose again that was sent without an answer before the phone ended the app', async () => {
  insulinOrdersOf(patient()).length = 0
  const route = '/pages/doctor/insulin-decision-ai/insulin-decision-insert/insulin-decision-insert'
  const openForm = () => openApp(pageUrl(route, { BbsuserId: patient().id }), { as: 'counselor' })
  let app = await openForm()
  await app.type('请输入内容', '门冬胰岛素注射液')
  await app.type('请输入使用计量', '6')

  app = await openForm()
  await app.sees('已恢复上次未保存的内容')
  await app.type('请输入用量单位', 'U')
  for (const time of ['注射时间', '执行时间段开始时间', '执行时间段结束时间']) {
    await app.tap(time)
    await app.tap('确认')
  }
  servers.faults.next(insulinPlanEndpoints.createInsulinDrugorder, { answerLost: true })
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toMatch('网络连接不稳定'))

  app = await openForm()
  await eventually(() => expect(app.toasts).toEqual(['上次填写的内容已保存']))
  expect(insulinOrdersOf(patient())).toMatchObject([{ InsulinName: '门冬胰岛素注射液', DosagePerUse: 6 }])
})

it("takes the time of a dose by the patients' clock, and so knows abroad, too, that a plan is older", async () => {
  vi.stubEnv('TZ', 'Europe/Berlin')
  onTestFinished(() => void vi.unstubAllEnvs())
  let app = await openAssistant()
  await app.tap('生成胰岛素智能决策方案')
  await app.tap('确定')
  vi.setSystemTime(new Date('2024-03-05T10:30:00+08:00'))
  await app.tap('更多胰岛素数据')
  await app.tap('新增胰岛素执行结果')
  await app.type('请输入内容', '门冬胰岛素注射液')
  await app.type('请输入使用计量', '6')
  await app.type('请输入用量单位', 'U')
  for (const time of ['注射时间', '执行时间段开始时间', '执行时间段结束时间']) {
    await app.tap(time)
    await app.tap('确认')
  }
  await app.tap('保存')
  await app.sees('注射时间：2024-03-05 10:30')
  localStorage.clear() // on a colleague's phone
  app = await openAssistant('患者资料已更改，请重新生成')
  expect(app.text()).toContain('03-05 10:30')
})
