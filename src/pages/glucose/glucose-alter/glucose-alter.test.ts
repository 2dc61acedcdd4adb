/*
 * Opens one stored reading and checks how it is shown, saved and deleted, and what other screens
 * are told about it. `openReading` puts the reading into the server's list and returns the live
 * object, so a test can change it while the page is open. The events that the page sends are
 * collected in `heard`, which is emptied before each test. The harder cases concern a save or
 * deletion that is refused, or whose answer is lost.
 */
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { createReading, manually, type MeterValue, readingsOf } from '../../../../server/glucose/data'
import { eventually, openApp, servers } from '../../../../testing/app'
import { glucoseEndpoints, type GlucoseRecord } from '@/api/glucose'
import { events } from '@/common/events'
import { goBack, pageUrl } from '@/platform/navigation'

const { UpdateGlucoseData, delSugarInfo, getSugarInfo } = glucoseEndpoints
const route = 'pages/glucose/glucose-alter/glucose-alter'
const heard: [name: string, reading: GlucoseRecord][] = []

beforeEach(() => {
  // Emptied in place, because the listeners and the tests share this one array.
  heard.length = 0
  const offs = (['updateGlucoseData', 'deleteGlucoseData'] as const).map((name) =>
    events.on(name, (reading) => heard.push([name, reading])),
  )
  // Vitest runs a function returned from `beforeEach` after the test, so listeners do not pile up
  // and record an event twice.
  return () => offs.forEach((off) => off())
})

/** Opens a patient's reading that has this value on the server. */
async function openReading(
  value: MeterValue,
  more: Partial<GlucoseRecord> = {},
  query: object = { xtbh: 7 },
  as: 'patient' | 'counselor' = 'patient',
) {
  const patient = servers.world.users.sample('patient')
  const reading = {
    ...createReading({ id: 7, patient, value, period: '早餐后', time: '2024-03-04 09:05:07' }),
    ...more,
  }
  // The object itself goes into the list, not a copy: later changes to `reading` are changes on
  // the server.
  readingsOf(patient).unshift(reading)
  const app = await openApp(pageUrl(`/${route}`, { ...query }), { as })
  // `before` is a copy, since a save may alter `reading` itself.
  return { app, reading, before: { ...reading } }
}

type App = Awaited<ReturnType<typeof openApp>>
const closed = (app: App) => eventually(() => expect(app.screen()).not.toBe(route))
const remark = () => document.querySelector<HTMLTextAreaElement>('[placeholder=编辑您的起居生活]')

// The values in the address must not be shown: the second row claims 3 where the server has 8.2.
// In the third, the separate id 7 wins over the reading's id 1.
it.each([
  ['an id', { xtbh: 7 }],
  ['a reading', { glucose: { xtbh: 7, xtsz: 3 } }],
  ['both, of which the id counts', { xtbh: 7, glucose: { xtbh: 1 } }],
])('fetches the reading for %s', async (_, query) => {
  const { app } = await openReading(8.2, {}, query)
  await app.sees('mmol/L 8.2 达标 2024年03月04日  09:05:07')
  // This reading was not made with `manually`; those in the deletion tests are, and they offer the
  // button.
  expect(app.text()).not.toContain('删除')
  expect(remark()?.value).toBe('')
})

it('shows what a meter could not measure, and keeps its remark', async () => {
  const { app } = await openReading('HIGH')
  await app.sees('HIGH 高血糖 2024年03月04日')
  expect([remark()?.value, remark()?.disabled]).toEqual(['HIGH', true])
})

it('saves the whole reading, goes back and tells the lists', async () => {
  const { app, before } = await openReading(8.2, { belong: '', bzImg: null })
  await app.tap('注射药物')
  await app.tap('保存')
  await closed(app)
  // The empty `belong` is filled with 本人 on loading, and the marked factor becomes '4'. All other
  // fields must go back as they were.
  const sent = { ...before, belong: '本人', bzImg: '4' }
  expect(servers.sentTo(UpdateGlucoseData)).toEqual([sent])
  expect([app.toasts, heard]).toEqual([['保存成功'], [['updateGlucoseData', sent]]])
})

it('leaves what the patient has written while their counselor corrects the reading, also after a refused save', async () => {
  const { app, reading } = await openReading(8.2, {}, undefined, 'counselor')
  await app.tap('运动')
  servers.faults.next(UpdateGlucoseData, { code: 500, tips: '请稍后再试' })
  await app.tap('保存')
  await app.sees('请稍后再试')
  const written = { belong: '非本人', xtbz: '散步', xgsjd: '午餐后' } as const
  // The patient's changes arrive between the two tries. The counselor has touched only the
  // factors, so the patient's other fields must survive, and the marks are merged: 3 from here and
  // 4 from there give '3,4'.
  Object.assign(reading, written, { bzImg: '4' })
  await app.tap('保存')
  await closed(app)
  expect(reading).toMatchObject({ ...written, bzImg: '3,4' })
  expect(heard).toEqual([['updateGlucoseData', reading]])
})

it('never shows the old mark beside another period, neither here nor in the lists', async () => {
  const { app } = await openReading(8.2)
  const choosePeriod = async (before: string, after: string) => {
    await app.tap(before)
    await app.tap(after)
    await app.tap('确认')
  }
  await choosePeriod('早餐后', '早餐前')
  // 达标 was the mark for the value after breakfast. It has to vanish as soon as the period changes,
  // before anything is saved.
  await app.sees('mmol/L 8.2 2024年03月04日')
  await app.type('编辑您的起居生活', '记错了')
  await app.tap('保存')
  await closed(app)
  // The event comes after the page has closed, because the reading is fetched once more for its
  // new mark. Hence the wait, and HIGH in place of the old mark.
  await eventually(() =>
    expect(heard.map(([, { xgsjd, xtbz, xtgd }]) => [xgsjd, xtbz, xtgd])).toEqual([['早餐前', '记错了', 'HIGH']]),
  )
})

it.each<[string, (app: App) => Promise<void>, { path: string }, string]>([
  ['an edit', (app) => app.tap('保存'), UpdateGlucoseData, 'updateGlucoseData'],
  [
    'a deletion',
    async (app) => {
      await app.tap('删除')
      await app.tap('确认')
    },
    delSugarInfo,
    'deleteGlucoseData',
  ],
])(
  '%s whose answer is lost counts at the second try; until then the lists look again',
  async (_, act, endpoint, event) => {
    const { app } = await openReading(8.2, manually(''))
    const added = vi.fn()
    onTestFinished(events.on('GLUCOSE_ADD_SUCCESS', added))
    const loseAnswer = async () => {
      // Only the answer is lost, so the page cannot know whether the change was made. It stays
      // open and announces nothing yet.
      servers.faults.next(endpoint, { answerLost: true })
      await act(app)
      await eventually(() => expect(app.toasts.at(-1)).toContain('网络连接不稳定'))
      expect([app.screen(), heard]).toEqual([route, []])
    }
    await loseAnswer()
    await act(app)
    await closed(app)
    await eventually(() => expect(heard.map(([name]) => name)).toEqual([event]))
    // Once the second try has settled the matter, the exact event is enough and the lists need no
    // general reload.
    expect(added).not.toHaveBeenCalled()
  },
)

it('makes the lists look again when it is left before anybody knows', async () => {
  const { app } = await openReading(8.2, manually(''))
  const added = vi.fn()
  onTestFinished(events.on('GLUCOSE_ADD_SUCCESS', added))
  servers.faults.next(UpdateGlucoseData, { answerLost: true })
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toContain('网络连接不稳定'))
  await goBack()
  await closed(app)
  // Leaving with the outcome unknown sends the general event once, so that the lists reload, and
  // no event that claims an update.
  expect([added.mock.calls.length, heard]).toEqual([1, []])
})

it('deletes after a question', async () => {
  const { app, before } = await openReading(8.2, manually('/local/files/drawn/600x450/8.2.svg'))
  await app.tap('删除')
  await app.sees('删除后无法恢复,确认要删除吗')
  await app.tap('取消')
  expect(servers.sentTo(delSugarInfo)).toEqual([])
  await app.tap('删除')
  await app.tap('确认')
  await closed(app)
  expect(heard).toEqual([['deleteGlucoseData', expect.objectContaining({ xtbh: before.xtbh })]])
  expect(app.toasts).toEqual(['删除成功'])
})

it('says what failed and loses nothing', async () => {
  // Queued before the page opens, since the reading is fetched on opening.
  servers.faults.next(getSugarInfo, { status: 500 })
  const { app, reading } = await openReading(8.2, manually('/local/files/drawn/600x450/8.2.svg'))
  await app.sees('加载失败')
  expect(app.text()).not.toContain('保存')
  await app.tap('重试')
  await app.type('编辑您的起居生活', '散步')

  // One fault for each endpoint, so both the first save and the first deletion are refused.
  servers.faults.next(UpdateGlucoseData, { code: 500, tips: '保存失败' })
  servers.faults.next(delSugarInfo, { code: 500, tips: '不能删除' })
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toBe('保存失败'))
  await app.tap('删除')
  await app.tap('确认')
  await eventually(() => expect(app.toasts.at(-1)).toBe('不能删除'))
  // After both refusals the page is still open with the typed remark and nothing was announced, so
  // the save below works without typing it again.
  expect([app.screen(), remark()?.value, heard]).toEqual([route, '散步', []])
  await app.tap('保存')
  await closed(app)
  expect(reading.xtbz).toBe('散步')
})
