/*
 * Tests the statistics tab, whose figures come from three sources: the statistics themselves, the
 * comparison with other users and the averages per period. The answers helper queues a made-up
 * reply for the next request to an endpoint, so it has to run before the tab is opened or an event
 * is sent. The chart stub prints each label with its slice values, which lets charts() be compared
 * with the rings expected from the fixture. Some tests add failures or move the clock to see which
 * figures stay and how their age is told.
 */
import { defineComponent, h } from 'vue'
import { expect, it, onTestFinished, vi } from 'vitest'
import { eventually, openApp, servers } from '../../../../testing/app'
import { glucoseEndpoints, type GlucoseStatistics } from '@/api/glucose'
import { events } from '@/common/events'
import type { ShareChart } from '@/components/common/chart/chart'
import { pause } from '@/platform/pause'

const { getSugarStatistics, getNormalRatioBeyondTheUser, getAvgSugarWithEveryStage } = glucoseEndpoints

/** Stands in for the chart and writes its data as text. */
vi.mock('@/components/common/chart/ChartView.vue', () => ({
  default: defineComponent({
    props: ['chart', 'label'],
    // A chart without slices prints its label and nothing more, which is why the averages appear
    // as "各时段血糖均值: ".
    render: ({ chart, label }: { chart: ShareChart; label: string }) =>
      h('figure', { 'data-chart': '' }, `${label}: ${chart.slices?.map(({ value }) => value).join(' ') ?? ''}`),
  }),
}))

const charts = () => [...document.querySelectorAll('[data-chart]')].map(({ textContent }) => textContent)
const answers = (data: Partial<GlucoseStatistics> | number | [], endpoint: { path: string } = getSugarStatistics) =>
  servers.faults.next(endpoint, { body: JSON.stringify({ code: 200, data }) })

const counts = (normal: number, low: number, high: number, rate: number) => ({
  正常血糖次数: normal,
  低血糖次数: low,
  高血糖次数: high,
  正常血糖比例: rate,
})
const statistics: GlucoseStatistics = {
  Table1: [{ ...counts(6, 1, 3, 60.5), 低血糖比例: 10.25 }],
  Table2: [{ 本周正常血糖比例: 75, 上周正常血糖比例: 50.5 }],
  Table3: [counts(2, 1, 0, 66.67)],
  Table4: [counts(4, 0, 3, 57.14)],
}
/**
 * What the fixture above should give, in screen order. Counts go in as normal, low and high; a
 * weekly rate is filled up to 100, so 50.5 becomes "50.5 49.5".
 */
const rings = [
  '达标率: 6 1 3',
  '本周达标率 75%: 75 25',
  '上周达标率 50.5%: 50.5 49.5',
  '达标率 66.67%: 2 1 0',
  '达标率 57.14%: 4 0 3',
]

async function openStatistics() {
  const app = await openApp('/pages/glucose/glucose-detail/glucose-detail', { as: 'patient' })
  await app.tap('血糖统计')
  return app
}

it('draws the figures as the server gives them, and again after an entry', async () => {
  answers(statistics)
  answers(30, getNormalRatioBeyondTheUser)
  const app = await openStatistics()
  await app.sees('整体低血糖发生率： 10.25%')
  await app.sees('优于30%的糖友')
  await app.sees('低血糖1次 高血糖0次')
  expect(charts()).toEqual([...rings, '各时段血糖均值: '])
  expect(document.querySelector('[aria-label="2/5"]')).not.toBeNull()
  const { userNumber } = servers.world.users.sample('patient')
  expect(servers.sentTo(getSugarStatistics)).toEqual([{ UserID: String(userNumber), yhbh: String(userNumber) }])

  // Table3 is empty this time, so its ring, rings[3], has to vanish while the one after it stays.
  answers({ ...statistics, Table1: [{ ...counts(7, 1, 3, 63.64), 低血糖比例: 9.09 }], Table3: [] })
  answers(90, getNormalRatioBeyondTheUser)
  vi.setSystemTime(new Date(2024, 2, 5, 11))
  events.emit('GLUCOSE_ADD_SUCCESS', {})
  await app.sees('整体低血糖发生率： 9.09%')
  await app.sees('优于90%的糖友')
  expect(charts()).toEqual(['达标率: 7 1 3', rings[1], rings[2], rings[4], '各时段血糖均值: '])

  // The averages stay as they were until the user wants others.
  await app.sees('以下为 今天 10:00 的数据')
  // The entry reloads the figures and the comparison but not the averages, so a single request has
  // been made for them until the user taps the update button.
  expect(servers.sentTo(getAvgSugarWithEveryStage)).toHaveLength(1)
  await app.tap('更新')
  await eventually(() => expect(app.text()).not.toContain('以下为'))
})

it.each([
  ['a failure', () => servers.faults.next(getSugarStatistics, { status: 500 })],
  ['an answer without figures', () => answers({ Table1: [], Table2: [], Table3: [], Table4: [] })],
])('keeps the figures over %s and says of what time they are', async (_, spoil) => {
  answers(statistics)
  const app = await openStatistics()
  await app.sees('10.25%')
  spoil()
  events.emit('GLUCOSE_ADD_SUCCESS', {})
  await app.sees('以下为 今天 10:00 的数据')
  // Tables that are all empty count like a failure once figures are on screen: the five rings
  // stay.
  expect(charts().slice(0, 5)).toEqual(rings)
})

it.each([
  ['no figures', []],
  ['no reading', [{ ...counts(0, 0, 0, 0), 低血糖比例: 0 }]],
])('compares nobody with others who has %s', async (_, Table1) => {
  answers({ Table1, Table2: [], Table3: [], Table4: [] })
  answers(0, getNormalRatioBeyondTheUser)
  const app = await openStatistics()
  await app.sees('整体血糖达标率')
  await eventually(() => expect(servers.sentTo(getNormalRatioBeyondTheUser)).toHaveLength(1))
  // Something that must not appear cannot be waited for. The request has been sent by now, and the
  // pause gives its answer time to reach the screen.
  await pause(50)
  expect(app.text()).not.toContain('优于')
})

it('shows no ring without figures, and offers to try again after a failure', async () => {
  answers({ Table1: [], Table2: [], Table3: [], Table4: [] })
  // Only the averages fail, so the retry button belongs to them. After the retry theirs is the
  // only chart, as the empty tables give no rings.
  servers.faults.next(getAvgSugarWithEveryStage, { status: 500 })
  const app = await openStatistics()
  await app.sees('暂无数据')
  await app.sees('整体低血糖发生率： --')
  await app.tap('重试')
  await eventually(() => expect(charts()).toEqual(['各时段血糖均值: ']))
})

// The second moment is 18:00 on Sunday the 3rd in Los Angeles but 10:00 on Monday the 4th in
// China. Both cases must therefore ask for the same two weeks.
it.each([
  ['Asia/Shanghai', '2024-03-05T02:00Z'],
  ['America/Los_Angeles', '2024-03-04T02:00Z'], // a Sunday, but the server's Monday
])('in %s a week without readings is known from one in which none was right', async (zone, now) => {
  vi.stubEnv('TZ', zone)
  onTestFinished(() => void vi.unstubAllEnvs())
  vi.setSystemTime(now)
  const app = await openApp('/pages/glucose/glucose-detail/glucose-detail', { as: 'patient' })
  const asked = () => servers.sentTo(glucoseEndpoints.BloodsugarList) as { startDate: string; endDate: string }[]
  await eventually(() => expect(asked()).not.toEqual([]))
  // The page asks for readings before the statistics tab is opened. Those requests are counted
  // here and cut off below, so that only the tab's own are compared.
  const before = asked().length
  answers({ ...statistics, Table2: [{ 本周正常血糖比例: 0, 上周正常血糖比例: 0 }] })
  // Both weeks have a rate of 0. The queued empty list meets the first request, the one for this
  // week, so its ring is left out. Last week has readings, and its 0 is drawn as "0 100".
  answers([], glucoseEndpoints.BloodsugarList)
  await app.tap('血糖统计')
  await app.sees('整体低血糖发生率： 10.25%')
  expect(charts().filter((chart) => chart?.includes('周'))).toEqual(['上周达标率 0%: 0 100'])
  expect(
    asked()
      .slice(before)
      .map(({ startDate, endDate }) => [startDate, endDate]),
  ).toEqual([
    ['2024-03-04 00:00:00', '2024-03-10 23:59:59'],
    ['2024-02-26 00:00:00', '2024-03-03 23:59:59'],
  ])
})
