/*
 * Tests the report tab, a table with a row for each day and a column for each period. openReport
 * replaces the patient's readings on the simulated server and opens the tab; rows() then boils the
 * table down to short strings that hold only cells with readings or a plan. The tests go on from
 * there with paging, reloads after events, failed requests and the bubble that a tapped reading
 * opens. Plans and lasting faults have to be set before openReport, because the table loads at
 * once.
 */
import { expect, it, vi } from 'vitest'
import { createReading, type MeterValue, readingsOf } from '../../../../server/glucose/data'
import { eventually, openApp, servers } from '../../../../testing/app'
import { testPlanOf } from '../../../../server/sugarPlan/data'
import { glucoseEndpoints, type GlucosePeriod, type GlucoseRecord } from '@/api/glucose'
import { sugarPlanEndpoints } from '@/api/sugarPlan'
import { events } from '@/common/events'

const { BloodSugarDataReport, getSugarInfo } = glucoseEndpoints

/**
 * Period and further fields may be left out; openReport then takes before breakfast and adds
 * nothing.
 */
type Given = [value: MeterValue, day: string, period?: GlucosePeriod, more?: Partial<GlucoseRecord>]

/** Opens the report of a patient who has only these readings, newest first. */
async function openReport(...given: Given[]) {
  const patient = servers.world.users.sample('patient')
  const readings = readingsOf(patient)
  // Replaces the contents of the server's array, which is also returned so that a test can change
  // a reading later. All readings are given the time 07:05, whatever their period.
  readings.splice(
    0,
    Infinity,
    ...given.map(([value, day, period = '早餐前', more], index) => ({
      ...createReading({ id: index + 1, patient, value, period, time: `${day} 07:05:00` }),
      ...more,
    })),
  )
  const app = await openApp('/pages/glucose/glucose-detail/glucose-detail', { as: 'patient' })
  await app.tap('血糖报告')
  return { app, readings }
}

/**
 * Counts back from the 28th of February, so more than 28 days would give invalid dates.
 */
const days = (count: number): Given[] => Array.from({ length: count }, (_, index) => [5, `2024-02-${28 - index}`])

/** Every row as its day and the cells that hold something or are planned, by the number of their column. */
const rows = () =>
  [...document.querySelectorAll('.glucose-days tbody tr')].map((row) =>
    [
      row.querySelector('th')?.textContent,
      ...[...row.querySelectorAll('td')].flatMap((cell, column) => {
        const readings = [...cell.querySelectorAll('button')].map((button) => button.getAttribute('aria-label'))
        const isPlanned = cell.className.includes('planned')
        // "1 8.5 高血糖" is a reading in column 1 and "2 *" a planned cell without one. Cells with
        // neither are dropped, hence the column number in front.
        return readings.length || isPlanned ? [`${column} ${readings.join()}${isPlanned ? '*' : ''}`] : []
      }),
    ].join('|'),
  )
const shows = (...expected: string[]) => eventually(() => expect(rows()).toEqual(expected))

it('shows readings by day and period with their marks, and shades what is planned for the weekday', async () => {
  // The plan's days start with Monday: index 0 shades after breakfast on Monday, index 6 bedtime
  // on Sunday.
  testPlanOf(servers.world.users.sample('patient'))[1].forEach((day, index) => {
    day.TimeLimits = [
      { TimeLimitName: '睡前', Value: index === 6 },
      { TimeLimitName: '早餐后', Value: index === 0 },
    ]
  })
  const { app } = await openReport(
    [8.5, '2024-03-04'],
    [6, '2024-03-04'],
    [2.9, '2024-03-04'],
    [5, '2024-03-03', '凌晨'],
    ['HIGH', '2024-03-03', '睡前'],
  )
  // Of the three readings in one cell the first is shown, and the button that unfolds the rest is
  // named after the critical 2.9, not the 6.0. Once unfolded, all three stand in their given
  // order.
  await shows('2024-03-04 周一|1 8.5 高血糖,展开 2.9 低血糖 危|2 *', '2024-03-03 周日|0 5.0 达标|7 HIGH 高血糖 危*')
  await app.tap('展开 2.9 低血糖 危')
  expect(rows()[0]).toBe('2024-03-04 周一|1 8.5 高血糖,6.0 达标,2.9 低血糖 危,收起|2 *')
  expect(servers.sentTo(BloodSugarDataReport)).toEqual([
    {
      UserID: String(servers.world.users.sample('patient').userNumber),
      pageIndex: 1,
      pageSize: 7,
      startDate: '',
      endDate: '',
      timePeriod: '',
    },
  ])
})

it.each<[string, (app: Awaited<ReturnType<typeof openApp>>) => unknown]>([
  ['on request', (app) => app.tap('查看更多')],
  [
    'when it is scrolled',
    () => {
      const table = document.querySelector('.glucose-table') as Element
      table.scrollTop = 10
      // The event is sent by hand after the position is set, so the case does not depend on the
      // test environment sending one.
      table.dispatchEvent(new Event('scroll'))
    },
  ],
])('shows a week, then more %s, and where the report ends', async (_, askForMore) => {
  const { app } = await openReport(...days(9))
  await eventually(() => expect(rows()).toHaveLength(7))
  await askForMore(app)
  await app.sees('已经到底了')
  // The first page holds seven days, the second the other two, which is also how the end of the
  // report becomes known.
  expect(rows()).toHaveLength(9)
  expect(app.text()).not.toContain('查看更多')
})

it('has nothing but its head for a patient without readings', async () => {
  const { app } = await openReport()
  await app.sees('日期 凌晨 早餐 午餐 晚餐 睡前 前 后 前 后 前 后')
  // An empty report shows neither the button for more, nor the end mark, nor the usual text for an
  // empty list.
  expect(app.text()).not.toMatch(/查看更多|已经到底了|空空如也/)
})

it('follows new readings, not edits, and keeps what it has when a reload fails', async () => {
  // The plan fails every time, so the rows below also show that the table does without it and
  // merely shades nothing.
  servers.faults.next(sugarPlanEndpoints.getSugarPlan, { status: 500, times: Infinity })
  const { app, readings } = await openReport([5, '2024-03-04'])
  await shows('2024-03-04 周一|1 5.0 达标')

  readings[0] = { ...(readings[0] as GlucoseRecord), xgsjd: '早餐后' }
  vi.setSystemTime(new Date(2024, 2, 5, 10, 1))
  // The reading has moved to another period on the server, but an edit does not reload the table;
  // it only brings up the note of its age. The new column shows after the retry further down.
  events.emit('updateGlucoseData', readings[0])
  await app.sees('以下为 今天 10:00 的数据')
  servers.faults.next(BloodSugarDataReport, { status: 500 })
  events.emit('GLUCOSE_ADD_SUCCESS', {})
  await app.sees('加载失败')
  expect(rows()).toEqual(['2024-03-04 周一|1 5.0 达标'])
  await app.tap('重试')
  await shows('2024-03-04 周一|2 5.0 达标')
})

it.each<[string, Given, string]>([
  [
    'a high reading',
    [8.5, '2024-03-04', '早餐前', { bzImg: '1,3', xtbz: '散步' }],
    '8.5↑ 高血糖 mmol/L 早餐前 2024年03月04日 07:05 过量饮食 运动 散步',
  ],
  ["a meter's LO", ['LOW', '2024-03-04'], 'LOW 低血糖 早餐前 2024年03月04日 07:05 危'],
  [
    "somebody else's",
    [5, '2024-03-04', '睡前', { belong: '非本人' }],
    '5.0 达标 mmol/L 睡前 2024年03月04日 07:05 非本人',
  ],
])('tells in a bubble of %s, and leads on to its screen', async (_, given, text) => {
  const { app } = await openReport(given)
  // Accepts any text, as only the presence of a single row matters before the tap.
  await shows(expect.any(String) as string)
  document.querySelector<HTMLElement>('.glucose-cell')?.click()
  const bubble = await vi.waitUntil(() => document.querySelector<HTMLElement>('dialog[open] [role=link]'))
  // Factors hidden from screen readers are still part of textContent. They are taken out so that
  // only those that apply to the reading are compared.
  bubble.querySelectorAll('.influence-factors [aria-hidden=true]').forEach((dim) => dim.remove())
  expect(bubble.textContent.replace(/\s+/g, '')).toBe(text.replaceAll(' ', ''))
  bubble.click()
  await eventually(() => expect(app.screen()).toBe('pages/glucose/glucose-alter/glucose-alter'))
  expect(document.querySelector('dialog[open]')).toBeNull()
})

it('opens no bubble for a reading that cannot be fetched, and only that of the last tap', async () => {
  const { app } = await openReport([5, '2024-03-04'], [6, '2024-03-03'])
  await eventually(() => expect(rows()).toHaveLength(2))
  servers.faults.next(getSugarInfo, { status: 500 })
  await app.tap('5.0 达标')
  await eventually(() => expect(document.querySelector('.glucose-cell[aria-busy]')).toBeNull())
  expect(document.querySelector('dialog[open]')).toBeNull()

  // Holds back the first answer so that it arrives after that of the second tap. It must not
  // replace the bubble for the 3rd of March.
  servers.faults.next(getSugarInfo, { delayMs: 50 })
  await app.tap('5.0 达标')
  await app.tap('6.0 达标')
  await eventually(() => expect(document.querySelector('.glucose-cell[aria-busy]')).toBeNull())
  expect(app.text()).toContain('2024年03月03日')
})
