/*
 * Tests the curve tab through the whole app, with a stub in place of the chart that prints the
 * values in drawing order. Each test fills the simulated server's readings with openCurve, then
 * changes them, sends events or injects faults, and compares the printed curve and the two date
 * fields. Server data is stored newest first, while the curve runs from the oldest to the newest.
 * A fault has to be queued before the event or tap that causes the request.
 */
import { defineComponent, h } from 'vue'
import { expect, it, vi } from 'vitest'
import { createReading, type MeterValue, readingsOf } from '../../../../server/glucose/data'
import { eventually, openApp, servers } from '../../../../testing/app'
import { doctorGlucoseEndpoints } from '@/api/doctorGlucose'
import type { GlucosePeriod } from '@/api/glucose'
import { events } from '@/common/events'
import type { TimeChart } from '@/components/common/chart/chart'

const { Doctor_BloodGraphicsData, GetShareDec } = doctorGlucoseEndpoints

/** Stands in for the chart and writes its data as text. A tap on it chooses the third reading. */
vi.mock('@/components/common/chart/ChartView.vue', () => ({
  default: defineComponent({
    props: ['chart'],
    emits: ['valueClick'],
    // Sharing needs a picture from the chart, so the stub has to expose this method as well.
    setup({}, { expose }) {
      expose({ exportPicture: () => Promise.resolve('file:///curve.png') })
    },
    render: ({ chart, $emit }: { chart: TimeChart; $emit: (name: string, index: number, at: object) => void }) =>
      h(
        'figure',
        {
          // The index is fixed at 2 and counts from the left of the curve, so a test that clicks
          // needs at least three readings.
          onClick: () => $emit('valueClick', 2, { x: 90, y: 300 }),
        },
        [chart.series.flatMap(({ readings }) => readings.map(({ value }) => value)).join(' ')],
      ),
  }),
}))

const patient = () => servers.world.users.sample('patient')
/**
 * The id comes from the time, so two readings of the same second would share an id.
 */
const reading = (value: MeterValue, day: string, period: GlucosePeriod = '早餐前') =>
  createReading({ id: Date.parse(day), patient: patient(), value, period, time: day })
const curve = () => document.querySelector('.reading-curve figure')?.textContent
const draws = (values: string) => eventually(() => expect(curve()).toBe(values))
const range = () =>
  [...document.querySelectorAll('.reading-curve__days .picker-field')].map(({ textContent }) => textContent?.trim())

/** The tab with these readings, newest first. */
async function openCurve(...readings: ReturnType<typeof reading>[]) {
  // Empties and refills the server's own array in place, so that requests made afterwards find
  // these readings.
  readingsOf(patient()).splice(0, Infinity, ...readings)
  const app = await openApp('/pages/glucose/glucose-detail/glucose-detail', { as: 'patient' })
  await app.tap('血糖曲线')
  return app
}

it('draws all readings, then at a search those of the chosen period and days, also of what comes later', async () => {
  const app = await openCurve(
    reading(9, '2024-03-04 00:00:00'),
    reading(8, '2024-03-03 23:59:59'),
    reading('LOW', '2024-03-03 12:00:00'),
    reading(7, '2024-03-02 09:00:00', '早餐后'),
    reading(6, '2024-03-01 07:00:00'),
  )
  await draws('6 7 LOW 8 9')
  expect(range()).toEqual(['2024-03-01', '2024-03-04'])

  // Moves the end of the range from the 4th to the 3rd of March. The readings at 23:59:59 on the
  // 3rd and at 00:00:00 on the 4th check that the end day counts in full and the next one not at
  // all.
  await app.tap('2024-03-04')
  await app.tap('03日')
  await app.tap('确认')
  await app.tap('全部')
  await app.tap('早餐前')
  await app.tap('确认')
  // Choosing a period and days draws nothing yet; only the search applies them.
  expect(curve()).toBe('6 7 LOW 8 9')
  await app.tap('查询')
  // The 7 was measured after breakfast and the 9 lies past the chosen end, which leaves 6, LOW and
  // 8.
  await draws('6 LOW 8')

  readingsOf(patient()).push(reading(4, '2024-02-29 07:00:00'), reading(7, '2024-02-28 09:00:00', '早餐后'))
  events.emit('readingsCame', {})
  await draws('4 6 LOW 8')
  // The start was never chosen, so it moves back to the oldest reading, even though that one is of
  // another period and is not drawn. The chosen end stays.
  expect(range()).toEqual(['2024-02-28', '2024-03-03'])

  readingsOf(patient()).unshift(reading(5, '2024-03-05 07:00:00'))
  // Fails the reload for the new entry. Curve and range must both stay as they were, not just one
  // of them.
  servers.faults.next(Doctor_BloodGraphicsData, { status: 500 })
  events.emit('GLUCOSE_ADD_SUCCESS', {})
  await app.sees('加载失败')
  expect([curve(), range()]).toEqual(['4 6 LOW 8', ['2024-02-28', '2024-03-03']])
  events.emit('GLUCOSE_ADD_SUCCESS', {})
  // Once a reload after an entry succeeds, the search is lifted: all periods are drawn and the
  // range reaches the new reading's day. The chosen period stays in its field and applies again at
  // the next search.
  await draws('7 4 6 7 LOW 8 9 5')
  expect(range()).toEqual(['2024-02-28', '2024-03-05'])
  await app.tap('查询')
  await draws('4 6 LOW 8 9 5') // only readings of the chosen period
})

it('tells of the reading that is tapped, and is drawn anew on return', async () => {
  const app = await openCurve(
    reading(9, '2024-03-04 07:00:00'),
    reading('LOW', '2024-03-03 12:00:00'),
    reading(7, '2024-03-02 09:00:00'),
    reading(6, '2024-03-01 07:00:00'),
  )
  await draws('6 7 LOW 9')
  // Index 2 of "6 7 LOW 9" is LOW, measured on the 3rd of March at 12:00.
  document.querySelector<HTMLElement>('.reading-curve figure')?.click()
  await app.sees('2024年03月03日 12:00')
  document.querySelector<HTMLElement>('dialog[open] [role=link]')?.click()
  await eventually(() => expect(app.screen()).toBe('pages/glucose/glucose-alter/glucose-alter'))

  vi.setSystemTime(new Date(2024, 2, 5, 10, 5))
  await app.tap('保存')
  // The first request came from opening the tab, so a second one shows that the curve was loaded
  // again on return.
  await eventually(() => expect(servers.sentTo(Doctor_BloodGraphicsData).length).toBeGreaterThan(1))
})

it('shows today as the range of a patient without readings', async () => {
  await openCurve()
  await eventually(() => expect(range()).toEqual(['2024-03-05', '2024-03-05']))
  expect(curve()).toBe('')
})

it('says when the readings do not come, and of what time those are that it still shows', async () => {
  servers.faults.next(Doctor_BloodGraphicsData, { status: 500 })
  const app = await openCurve(reading(6, '2024-03-01 07:00:00'))
  await app.sees('加载失败')
  await app.tap('重试')
  await draws('6')

  // An answer of code 200 with no readings in it does not wipe the curve. The 6 stays, with a note
  // of the time it was loaded.
  servers.faults.next(Doctor_BloodGraphicsData, { body: '{"code":200,"data":[[]]}' })
  vi.setSystemTime(new Date(2024, 2, 5, 11))
  events.emit('GLUCOSE_ADD_SUCCESS', {})
  await app.sees('以下为 今天 10:00 的数据')
  expect(curve()).toBe('6')
  await app.tap('重试')
  await eventually(() => expect(app.text()).not.toContain('以下为'))
})

it('shares the picture of the curve with the text of the server, and nothing without it', async () => {
  const app = await openCurve(reading(6, '2024-03-01 07:00:00'))
  // The title bar has such a button, too.
  const button = '.reading-curve__buttons button:not(.van-button--loading)'
  // The selector leaves out a button that is still loading. Until the button is ready the lookup
  // gives null, the click throws and eventually tries again.
  const share = () => eventually(() => document.querySelector<HTMLElement>(button)!.click())
  await draws('6')
  servers.faults.next(GetShareDec, { status: 500 })
  await share()
  await eventually(() => expect(servers.sentTo(GetShareDec)).toEqual([{ sharetype: '血糖曲线' }]))
  // Without the server's text no share dialog opens; the second attempt, which meets no fault,
  // gets one.
  expect(document.querySelector('dialog[open]')).toBeNull()
  await share()
  await app.tap('朵邻社区')
  await eventually(() => expect(app.screen()).toBe('pages/community/community-main/community-add'))
})
