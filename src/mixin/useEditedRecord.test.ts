import { expect, it } from 'vitest'
import { pressureTargetOf } from '../../server/bloodPressure/data'
import { criticalValuesOf } from '../../server/noticeSetting/data'
import { eventually, openApp, servers } from '../../testing/app'
import { openPatientPage } from '../../testing/openPatientPage'
import { doctorBloodPressureEndpoints } from '@/api/doctorBloodPressure'
import { noticeSettingEndpoints } from '@/api/noticeSetting'
import { events } from '@/common/events'
import { networkProblem } from '@/common/failure'
import { notices } from '@/platform/dialogs'
import { goBack, openPage } from '@/platform/navigation'

const { GetPatientSugarCrisis, PostPatientSugarCrisis } = noticeSettingEndpoints
const { getBRStandard, setBRStandard } = doctorBloodPressureEndpoints

/** When glucose is so low that the counselor wants to be told: on this screen, and on their other phone. */
async function openAlarm() {
  const stored = criticalValuesOf(servers.world.users.sample('counselor'))
  const app = await openApp('/pages/doctor/critical/doctor-patient-critical/doctor-patient-critical', {
    as: 'counselor',
  })
  await app.sees('血糖报警值')
  return { app, stored, type: (low: string) => app.type('血糖值低于', low) }
}

it('keeps what was typed when the record cannot be read again, and sends nothing', async () => {
  const { app, stored, type } = await openAlarm()
  await type('4.2')
  servers.faults.next(GetPatientSugarCrisis, { offline: true })
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toEqual([networkProblem]))
  expect(servers.sentTo(PostPatientSugarCrisis)).toEqual([])
  await app.tap('保存')
  await eventually(() => expect(stored.sugarLow).toBe(4.2))
})

it('knows its own values again after two lost answers', async () => {
  const { app, stored, type } = await openAlarm()
  for (const low of [4.2, 4.4]) {
    await type(String(low))
    servers.faults.next(PostPatientSugarCrisis, { answerLost: true })
    await app.tap('保存')
    await eventually(() => expect(stored.sugarLow).toBe(low))
  }
  await type('3.9')
  await app.tap('保存')
  await eventually(() => expect(stored.sugarLow).toBe(3.9))
})

it('takes no number for changed that was typed once more, or stepped up and down', async () => {
  const { app, stored, type } = await openAlarm()
  await type('3。9')
  stored.sugarLow = 4.5
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toEqual(['保存成功']))
  expect(stored.sugarLow).toBe(4.5)
})

it('saves nothing in the name of somebody who has logged in while the record was read', async () => {
  const { app, type } = await openAlarm()
  await type('4.2')
  servers.faults.next(GetPatientSugarCrisis, { delayMs: 300 })
  await app.tap('保存')
  servers.signIn('busyCounselor')
  events.emit('refreshIndexPage', {})
  await new Promise((resolve) => setTimeout(resolve, 600))
  expect(servers.sentTo(PostPatientSugarCrisis)).toEqual([])
})

/** Of a range two counselors have each changed one end. */
async function changeBothEnds() {
  const stored = pressureTargetOf(servers.world.users.sample('patient'))
  stored.target = { highMin: 110, highMax: 130, lowMin: 70, lowMax: 80 }
  const app = await openPatientPage(1)
  await app.type('收缩压(mmHg)最高', '120')
  stored.target = { ...stored.target, highMin: 115 }
  return { app, stored }
}

it('asks about a range that comes of two people until the user wants it so', async () => {
  const { app, stored } = await changeBothEnds()
  for (const answer of ['取消', '取消', '保存']) {
    expect(servers.sentTo(setBRStandard)).toEqual([])
    await app.tap('保存控血压目标')
    await app.sees('对方改为：\n收缩压 115~130\n保存后为：\n收缩压 115~120')
    await app.tap(answer)
  }
  await eventually(() => expect(stored.target).toMatchObject({ highMin: 115, highMax: 120 }))
})

it('sends it without another question once the user has corrected it', async () => {
  const { app, stored } = await changeBothEnds()
  await app.tap('保存控血压目标')
  await app.tap('取消')
  await app.type('收缩压(mmHg)最低', '110')
  await app.tap('保存控血压目标')
  await eventually(() => expect(stored.target).toMatchObject({ highMin: 110, highMax: 120 }))
})

it('undoes nothing that was stored while a question stood, and asks only what is new', async () => {
  const { app, stored } = await changeBothEnds()
  await app.tap('保存控血压目标')
  await app.sees('保存后为：\n收缩压 115~120')
  stored.target = { highMin: 100, highMax: 130, lowMin: 70, lowMax: 75 }
  await app.tap('保存')
  await app.sees('对方改为：\n收缩压 100~130\n保存后为：\n收缩压 100~120')
  stored.target = { highMin: 100, highMax: 130, lowMin: 65, lowMax: 75 }
  await app.tap('保存')
  await eventually(() => expect(stored.target).toEqual({ highMin: 100, highMax: 120, lowMin: 65, lowMax: 75 }))
})

async function leaveAndComeBack(): Promise<void> {
  await openPage('/pages/my/setting/feedback/feedback')
  await goBack()
}
const shownLow = () => document.querySelector<HTMLInputElement>('[aria-label="血糖值低于"] input')?.value

it('shows what is stored now when the user comes back to an unchanged form, and leaves what they have written', async () => {
  const { stored, type } = await openAlarm()
  stored.sugarLow = 4.5
  await leaveAndComeBack()
  await eventually(() => expect(shownLow()).toBe('4.5'))
  stored.sugarLow = 4.6
  servers.faults.next(GetPatientSugarCrisis, { delayMs: 200 })
  await leaveAndComeBack()
  await type('4.2')
  await new Promise((resolve) => setTimeout(resolve, 400))
  expect(shownLow()).toBe('4.2')
})

it('keeps on the screen what was saved while an older answer was on its way', async () => {
  const { app, stored, type } = await openAlarm()
  const body = JSON.stringify({ code: 0, data: stored })
  servers.faults.next(GetPatientSugarCrisis, { delayMs: 300, body })
  await leaveAndComeBack()
  await type('4.2')
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toEqual(['保存成功']))
  await new Promise((resolve) => setTimeout(resolve, 500))
  expect(shownLow()).toBe('4.2')
})

it('takes nothing for its own that a colleague has changed to and fro while answers were lost', async () => {
  const { app, stored } = await openAlarm()
  const before = stored.sugarLow
  await app.type('血糖值高于', '20')
  for (const [tries, low] of [4.5, before].entries()) {
    servers.faults.next(PostPatientSugarCrisis, { answerLost: true })
    await app.tap('保存')
    await eventually(() => expect(servers.sentTo(PostPatientSugarCrisis)).toHaveLength(tries + 1))
    await eventually(() => expect(notices.underWay.size).toBe(0))
    stored.sugarLow = low
  }
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toBe('保存成功'))
  expect(stored).toMatchObject({ sugarHigh: 20, sugarLow: before })
})

it('says of what time a form is that could not be renewed, also once somebody has written in it', async () => {
  const { app, type } = await openAlarm()
  servers.faults.next(GetPatientSugarCrisis, { offline: true })
  await leaveAndComeBack()
  await app.sees('加载失败，以下为 今天')
  await type('4.2')
  await app.tap('重试')
  await app.sees('加载失败，以下为 今天')
})

it('leaves what was typed back after a lost answer, whatever the server has made of it', async () => {
  const { app, stored, type } = await openAlarm()
  await type('4.2')
  servers.faults.next(PostPatientSugarCrisis, { answerLost: true })
  await app.tap('保存')
  await eventually(() => expect(stored.sugarLow).toBe(4.2))
  await type('3.9')
  await leaveAndComeBack()
  await new Promise((resolve) => setTimeout(resolve, 200))
  await app.tap('保存')
  await eventually(() => expect(stored.sugarLow).toBe(3.9))
})

it('says that it was not saved where the user has left before they could be asked', async () => {
  const { app } = await changeBothEnds()
  servers.faults.next(getBRStandard, { delayMs: 300 })
  await app.tap('保存控血压目标')
  await app.tap('返回')
  await eventually(() => expect(app.toasts).toEqual(['其他人也修改了内容，您的修改没有保存']))
  expect(servers.sentTo(setBRStandard)).toEqual([])
})
