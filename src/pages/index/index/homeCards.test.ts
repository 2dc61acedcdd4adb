/*
 * Opens the home tab against the local servers, as a patient or as a counselor, and checks what
 * its cards show and when they ask again. A test queues an answer or a failure for an endpoint
 * with `servers.faults.next`, then opens the app, emits an event or goes back, and waits for the
 * text that must follow. The queue has to be filled before that step, since the request may leave
 * at once. Where a text must be missing, the test first waits for a sign that the cards have
 * loaded.
 */
import { expect, it, vi } from 'vitest'
import { eventually, openApp, servers } from '../../../../testing/app'
import { targetOf } from '../../../../server/sugarPlan/data'
import { homeEndpoints } from '@/api/home'
import { sugarPlanEndpoints } from '@/api/sugarPlan'
import { chatMessageType } from '@/common/chatTypes'
import { events } from '@/common/events'
import { goBack } from '@/platform/navigation'
import { topScreen } from '@/platform/screens'

const home = '/pages/index/index/index'
const patientsPage = 'pages/doctor/patient/doctor-patient-more/doctor-patient-more'

const answer = (data: unknown) => ({ body: JSON.stringify({ code: 200, data }) })

/**
 * Holds `Date.now` at one value, 3,600,000 ms ahead, only until `happens` has settled. Timers run
 * on as usual, so code that reads the clock later gets the present time again.
 */
async function anHourLater(happens: () => unknown): Promise<void> {
  const now = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 3_600_000)
  await happens()
  now.mockRestore()
}
const backInTouch = (): Promise<void> => anHourLater(() => events.emit('hubConnected', {}))

/**
 * The entry under 低血糖 has neither name nor value, and the counselor's test expects it to count as
 * nothing urgent. The tests change `PlanTestSugarCount` from 12 to 13 and 14, so that each reload
 * can be told from the one before.
 */
const week = {
  ThisWeekNormalSugarRatio: 0.5,
  ThisWeekHighSugarPatientCount: 3,
  AllPatient: 0,
  PlanTestSugarCount: 12,
  FirstHandle: { 低血糖: { name: '', sugar: '', time: '' } },
}

it('shows a patient the plan of the week and the notices, and keeps them when the servers fail', async () => {
  // 2 of 3 tests give 2/3 and 66.67%. The answer names no count of low values, which must appear
  // as "--" and not as 0.
  servers.faults.next(
    homeEndpoints.GetPatientThisWeekSugarPlan,
    answer({ planTime: 3, finishPlanTime: 2, normalTime: '2', highTime: '0' }),
  )
  servers.faults.next(
    homeEndpoints.GetMainAreaMessage,
    answer([{ type: 5, info: '{"Title":"已发货","ProName":"试纸"}', addtime: '2024-03-05 08:42:00' }]),
  )
  const app = await openApp(home, { as: 'patient' })
  await app.sees('2/3')
  await app.sees('66.67%')
  await app.sees('低 --')
  await app.sees('03-05 08:42')
  expect(document.querySelector('.index-message .rich-text')?.textContent).toBe('已发货  试纸')

  // The notices fail in another way than the plan: the request succeeds, but `readMessage` throws
  // as it parses the text.
  servers.faults.next(homeEndpoints.GetMainAreaMessage, answer([{ type: 5, info: 'no JSON', addtime: '' }]))
  servers.faults.next(homeEndpoints.GetPatientThisWeekSugarPlan, { status: 500 })
  events.emit('refreshIndexPage', {})
  await app.sees('加载失败')
  expect(app.text()).toContain('2/3')
  expect(app.text()).toContain('03-05 08:42')
})

it('leaves out the functions where the server offers none', async () => {
  servers.faults.next(homeEndpoints.GetAreaTool, answer([]))
  const app = await openApp(home, { as: 'patient' })
  // Without this wait the check below would also pass on a screen whose cards have not come yet.
  await app.sees('推荐')
  await eventually(() => expect(app.text()).not.toContain('左右滑动查看更多功能'))
})

it('shows a new plan and target as soon as the counselor tells of them', async () => {
  const app = await openApp(home, { as: 'patient' })
  await app.sees('餐后2小时 3.9~10.0')
  servers.faults.next(homeEndpoints.GetPatientThisWeekSugarPlan, answer({ planTime: 9, finishPlanTime: 2 }))
  // Changes the target in the servers' own data, so every later request gets it too, unlike the
  // plan above, which is queued as an answer. The upper limit falls from 10.0 to 7.8.
  Object.assign(targetOf(servers.world.users.sample('patient')), { chgxt: '7.8' })
  const { id } = servers.world.users.sample('counselor')
  events.emit('receiveEvent', { Type: chatMessageType.glucoseProgramme, FromUserId: id, CreateTime: '' })
  await app.sees('2/9')
  await app.sees('餐后2小时 3.9~7.8')

  servers.faults.next(homeEndpoints.GetPatientMainGlusoce, { body: JSON.stringify([{ GlucoseNow: '13.3' }]) })
  await backInTouch()
  await app.sees('13.3')
})

it('asks again for a target that could not be loaded once the phone is back in touch', async () => {
  servers.faults.next(sugarPlanEndpoints.getPatientSugarRange, { offline: true })
  const app = await openApp(home, { as: 'patient' })
  await app.sees('餐后2小时 -- ')
  await eventually(() => {
    events.emit('hubConnected', {}) // has no effect while the first request is still under way, so it is repeated
    // Exactly two: the one that failed and one repetition. `eventually` stops emitting as soon as
    // the second has been sent.
    expect(servers.sentTo(sugarPlanEndpoints.getPatientSugarRange)).toHaveLength(2)
  })
  await app.sees('餐后2小时 3.9~10.0')
})

it('does not tell a counselor that nothing is urgent where the server says nothing about the week', async () => {
  servers.faults.next(homeEndpoints.Docmainpage, answer(null))
  const app = await openApp(home, { as: 'counselor' })
  await app.sees('本周计划检测')
  await eventually(() => expect(servers.sentTo(homeEndpoints.Docmainpage)).toHaveLength(1))
  await app.sees('系统消息：--')
  expect(app.text()).not.toMatch(/暂无需要紧急处理的信息|加载/)
})

it('leads a counselor from each figure to its patients', async () => {
  servers.faults.next(homeEndpoints.Docmainpage, answer(week))
  const app = await openApp(home, { as: 'counselor' })
  await app.sees('暂无需要紧急处理的信息')
  await app.sees('本周计划检测 人 12')
  await app.tap('高血糖人数')
  await eventually(() => expect(topScreen()?.route).toBe(patientsPage))
  expect(topScreen()?.query).toEqual({ wayId: '7', wayName: '高血糖发生人数' })

  servers.faults.next(homeEndpoints.Docmainpage, answer({ ...week, PlanTestSugarCount: 13 }))
  // The way back must fall within the shifted hour, as the home tab loads anew on its return.
  await anHourLater(goBack)
  await app.sees('本周计划检测 人 13')

  servers.faults.next(homeEndpoints.Docmainpage, answer({ ...week, PlanTestSugarCount: 14 }))
  await backInTouch()
  await app.sees('本周计划检测 人 14')
})

it.each([
  ['1', '本周血压数据'],
  ['7', '教程'],
])('shows a counselor with the display scheme %s "%s"', async (scheme, title) => {
  servers.faults.next(homeEndpoints.getMainReportDisplayScheme, answer(scheme))
  const app = await openApp(home, { as: 'counselor' })
  await app.sees(title)
  await app.sees('推荐')
  expect(app.text()).not.toContain('本周血糖数据')
})
