/*
 * Checks what a counselor sees of a patient's insulin pump, on the card of the patient page and on
 * the pump's own pages. Each test starts from the same state and two boluses, written straight
 * into the test server's data, and some change them further before a page is opened. The requests
 * the server received are checked as well, because much of this is about loading the right day or
 * mode without asking again for what is already there.
 */
import { beforeEach, expect, it } from 'vitest'
import { pumpOf } from '../../../../../server/vexaPump/data'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { openPatientPage } from '../../../../../testing/openPatientPage'
import { wakeAt } from '../../../../../testing/wakeAt'
import { doctorGlucoseEndpoints } from '@/api/doctorGlucose'
import { vexaPumpEndpoints } from '@/api/vexaPump'
import { pageUrl } from '@/platform/navigation'

const pages = '/pages/doctor/patient/doctor-vexapump'
const number = 'AI12258'

const patient = () => servers.world.users.sample('patient')
const openData = () =>
  openApp(pageUrl(`${pages}/vexapump-data/vexapump-data`, { number, UserId: patient().userNumber }), {
    as: 'counselor',
  })

// Boluses on two days let the tests tell the chosen day from the rest. Their modes come as the
// string '02' and the number 1, and both forms have to be understood.
beforeEach(() => {
  const { bound } = pumpOf(patient())
  if (!bound) throw new Error('The patient has no pump')
  bound.state = { ...bound.state, dosage: '7.5', baseRate: '0.05', infusionBaseRate: '0.02', isInfusion: 0 }
  bound.histories.boluses = {
    updateTime: '2024-03-05 09:30',
    data: [
      { time: '2024-03-05 07:10', dosage: '0.05', duration: 60, mode: '02' },
      { time: '2024-03-04 07:10', dosage: '6.00', duration: 1, mode: 1 },
    ],
  }
})

it('shows the insulin as the pump counts it', async () => {
  const app = await openData()
  for (const text of ['药量: 7.5U', '输注开关: 关', '基础模式: 1', '大剂量更新时间: 2024-03-05 09:30'])
    await app.sees(text)
  // Blanks are removed because the figures and their units may be spread over several elements.
  expect(app.text().replace(/\s/g, '')).toContain('基础率0.05U/h已输注0.02U输注已关闭更新时间:')
  await app.tap('大剂量记录')
  await app.sees('方波')
  await app.sees('更新时间: 2024-03-05 09:30')
  const rows = app.texts('.pump-rows li')
  expect(rows).toEqual(['2024-03-05 07:10 时长: 60 min0.05 U方波', '2024-03-04 07:10 时长: 1 min6.00 U常规'])
})

it('hides no bolus behind the basal rate or another one, and tells from when its state is and that nothing gets through', async () => {
  const { bound } = pumpOf(patient())
  // `isInfusion` is 0 already, so a blocked tube has to be named in addition to the pump being
  // off.
  bound!.state = { ...bound!.state, isBlock: 1, updateTime: '2023-11-20 08:15:00' }
  // Half an hour after the bolus of 07:10, so the two could cover each other if they were drawn by
  // the full hour.
  bound!.histories.boluses?.data.push({ time: '2024-03-05 07:40', dosage: '0.05', duration: 1, mode: '01' })
  const app = await openPatientPage(5)
  for (const text of ['更新时间: 2023-11-20 08:15', '已关闭，管路阻塞']) await app.sees(text)
  const [columns, boluses] = ['column', 'point'].map((kind) => [
    ...document.querySelectorAll(`.category-plot__${kind}`),
  ]) as [HTMLElement[], HTMLElement[]]
  expect(columns).toHaveLength(24)
  // A later element is drawn above an earlier one.
  for (const column of columns)
    expect(column.compareDocumentPosition(boluses[0]!)).toBe(Node.DOCUMENT_POSITION_FOLLOWING)
  // Each bolus stands in the middle of its half hour: 07:10 lies between 7.0 and 7.5 and gives
  // 7.25, 07:40 lies between 7.5 and 8.0 and gives 7.75.
  expect(boluses.map((bolus) => bolus.style.getPropertyValue('--at'))).toEqual(['7.25', '7.75'])
})

it('asks for the glucose of the chosen day, and for nothing else again', async () => {
  const app = await openData()
  await app.tap('2024-03-05')
  await app.tap('04日')
  await app.tap('确认')
  // The first request belongs to the opening, the second to the chosen day; a third would fail the
  // check too.
  await eventually(() =>
    expect(servers.sentTo(doctorGlucoseEndpoints.Doctor_BloodSugarData)).toMatchObject([
      { startDate: '2024-03-05 00:00:00', endDate: '2024-03-05 23:59:59' },
      { startDate: '2024-03-04 00:00:00', endDate: '2024-03-04 23:59:59' },
    ]),
  )
  // The boluses were loaded with the page and do not depend on the chosen day.
  expect(servers.sentTo(vexaPumpEndpoints.getLargedoseData)).toHaveLength(1)
})

it('shows after midnight the boluses of the new day, unless another one was chosen', async () => {
  const { bound } = pumpOf(patient())
  const doses = () => document.querySelectorAll('.category-plot__point').length
  const app = await openPatientPage(5)
  await eventually(() => expect(doses()).toBe(1))
  /** Waits until the card is renewed: its requests must not reach the next test. */
  const wake = async (time: string) => {
    // A new time in the pump's state makes the renewal visible: once it is on the screen, the
    // fresh answer has arrived.
    bound!.state = { ...bound!.state, updateTime: `${time}:00` }
    wakeAt(time)
    await app.sees(time)
  }
  await wake('2024-03-06 07:00')
  // Nobody has chosen a day, so the card moves on to the 6th, which has no bolus.
  expect(doses()).toBe(0)
  await app.tap('2024-03-06')
  await app.tap('05日')
  await app.tap('确认')
  await wake('2024-03-07 07:00')
  // The 5th was chosen by hand and stays through the next midnight, with its one bolus.
  expect(doses()).toBe(1)
})

it('never lets boluses that could not be loaded pass for none', async () => {
  servers.faults.next(vexaPumpEndpoints.getLargedoseData, { status: 500 })
  const app = await openPatientPage(5)
  await app.sees('大剂量加载失败')
  await app.tap('重试')
  // Only the failure has to go away; an empty chart must not have stood in its place before.
  await eventually(() => expect(app.text()).not.toContain('加载失败'))
})

it('tells a patient without a pump from one whose pump could not be asked for', async () => {
  // The server has no pump for this patient, but the first request fails. Until one succeeds, the
  // card may only speak of a failure.
  pumpOf(patient()).bound = undefined
  servers.faults.next(vexaPumpEndpoints.getBindInfo, { status: 500 })
  const app = await openPatientPage(5)
  await app.sees('加载失败')
  expect(app.text()).not.toContain('暂未绑定胰岛素泵')
  await app.tap('重试')
  await app.sees('暂未绑定胰岛素泵')
  await app.tap('更多胰岛素数据')
  await app.tap('报警记录')
  await eventually(() => expect(app.toasts).toContain('该用户未绑定胰岛素泵'))
  expect(app.text()).not.toContain('暂无数据')
  // Without a pump there is no number to ask with, so no request goes out.
  expect(servers.sentTo(vexaPumpEndpoints.getWarningData)).toEqual([])
})

it('loads each basal mode once, when it is first seen', async () => {
  const app = await openApp(pageUrl(`${pages}/vexapump-data-mode/vexapump-data-mode`, { number, mode: 2 }), {
    as: 'counselor',
  })
  await app.sees('22.6 U')
  // Returns to mode 1 after mode 2, so both come from what is already loaded: 2 from the opening,
  // 1 from its first tap.
  for (const mode of ['模式 1', '模式 2', '模式 1']) await app.tap(mode)
  await app.sees('27.0 U')
  expect(servers.sentTo(vexaPumpEndpoints.getBasicmodeData)).toEqual([
    { number, mode: 2 },
    { number, mode: 1 },
  ])
})
