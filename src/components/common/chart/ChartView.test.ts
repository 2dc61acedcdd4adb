/*
 * Checks what the chart component does around a drawing: when it draws and frees a curve, which
 * reading a touch or key picks, and which days it shows. The curve module is replaced by spies
 * with simple geometry, so that pixels can be worked out by hand. Curves are driven by pointer
 * events and a hand-fed `ResizeObserver`, whereas columns and slices are really rendered and
 * clicked. A bubble and the `valueClick` event show what was picked.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { Chart, Measured, TimeChart } from './chart'
import ChartView from './ChartView.vue'
import type { Curve } from './curve'
import { dayMs, hourMs, type TimeRange } from './timeScale'

const noon = new Date(2024, 2, 4, 12).getTime()
/**
 * Vitest moves `vi.mock` above the imports, so what its factory returns must be created by
 * `vi.hoisted` to exist by then.
 */
const drawing = vi.hoisted(() => ({
  drawCurve: vi.fn<(...given: unknown[]) => Curve>(),
  remove: vi.fn(),
  show: vi.fn(),
}))
vi.mock('./curve', () => drawing)

let resize: (width: number, height: number) => void
// By these measures 5.6 at noon lies at x 0, y 244. A text such as HIGH is no number and falls
// back to 30, which puts it at the top edge, y 0.
beforeEach(() => {
  // An hour is ten pixels wide, beginning at noon. One mmol/L is ten pixels high, beginning at the bottom.
  const pointOf: Curve['pointOf'] = ({ at, value }) => ({
    x: ((at - noon) / hourMs) * 10,
    y: 300 - (Number(value) || 30) * 10,
  })
  // The curve shares the spies `remove` and `show` with the mocked module, so their calls add up
  // over all curves of a test.
  drawing.drawCurve.mockReturnValue({ ...drawing, pointOf, partAt: (x) => x / 300 })
  vi.stubGlobal(
    'ResizeObserver',
    class {
      constructor(notify: (entries: unknown[]) => void) {
        // Stands in for the browser's layout, and can be called only after the component has
        // created its observer.
        resize = (width, height) => notify([{ contentRect: { width, height }, target: document.body }])
      }
      observe(): void {}
      disconnect(): void {}
    },
  )
})
afterEach(() => vi.unstubAllGlobals())

describe('a curve', () => {
  const chartOf = (...readings: [hour: number, value: Measured][]): TimeChart => ({
    kind: 'time',
    scale: { unit: 'mmol/L' },
    series: [{ name: '血糖', readings: readings.map(([hour, value]) => ({ at: noon + hour * hourMs, value })) }],
  })
  // The order matters: the curve's code is imported on demand, and the box needs a size before
  // anything is drawn in it.
  async function open(chart: TimeChart) {
    const view = mount(ChartView, { props: { chart, label: '血糖' } })
    await vi.dynamicImportSettled()
    resize(300, 300)
    await flushPromises()
    const plot = view.get('.time-curve')
    const touch = (type: string, x: number, y: number, pointerId = 1) =>
      plot.trigger(`pointer${type}`, { pointerId, clientX: x, offsetX: x, offsetY: y })
    return { view, plot, touch }
  }

  it('is drawn once its box is seen, anew for new data, and freed with its screen', async () => {
    const { view } = await open(chartOf([0, 5.6]))
    // A box without a size, as on a hidden screen, neither draws again nor frees the curve. Only
    // the new data do that.
    resize(0, 0)
    await flushPromises()
    expect(drawing.drawCurve).toHaveBeenCalledTimes(1)
    resize(300, 300)
    await view.setProps({ chart: chartOf([0, 5.6], [4, 7]) })
    expect(drawing.drawCurve).toHaveBeenCalledTimes(2)
    view.unmount()
    // Once for the curve that the new data replaced and once for the last one.
    expect(drawing.remove).toHaveBeenCalledTimes(2)
  })

  // The readings lie at x 0, 60, 90 and 90. A tap at 55 picks HIGH although it is drawn 290 pixels
  // higher, since time decides first. Height decides only between the two at 90, where 12 lies at
  // y 180 and 3.1 at 269. A tap at 140 is 50 pixels from the nearest and picks none, which is also
  // told, with an undefined index.
  it.each([
    ['next to it in time, at any height', 10, 10, 0, '5.6 mmol/L'],
    ['that the device could not measure', 55, 290, 1, 'HIGH'],
    ['that is the nearer one of two at one time', 91, 180, 3, '12 mmol/L'],
    ['far from all: none', 140, 100, undefined, ''],
  ])('tells of the reading %s', async (_, x, y, index, text) => {
    const { view, touch } = await open(chartOf([0, 5.6], [6, 'HIGH'], [9, 3.1], [9, 12]))
    const tap = async () => {
      await touch('down', x, y)
      await touch('up', x, y)
    }
    await tap()
    expect(view.emitted('valueClick')?.[0]?.[0]).toBe(index)
    expect(view.findAll('.chart-bubble').map((bubble) => bubble.text().includes(text))).toEqual(text ? [true] : [])
    await tap()
    expect(view.find('.chart-bubble').exists()).toBe(false)
  })

  it('tells nothing behind what a tapped reading has opened', async () => {
    const { view, touch } = await open(chartOf([0, 5.6]))
    const popup = document.createElement('button')
    // Both must stand in the document, because an element outside it cannot take the focus.
    document.body.append(view.element, popup)
    await touch('down', 10, 250)
    await touch('up', 10, 250)
    expect(view.find('.chart-bubble').exists()).toBe(true)
    popup.focus()
    await flushPromises()
    expect(view.find('.chart-bubble').exists()).toBe(false)
    view.element.remove()
    popup.remove()
  })

  it('tells of no reading to a finger that goes up or down', async () => {
    const { view, touch } = await open(chartOf([0, 5.6]))
    await touch('down', 10, 250)
    // The finger moves 2 pixels sideways and 150 up, which is a scroll of the page and no tap.
    await touch('move', 12, 100)
    await touch('up', 12, 100)
    expect(view.emitted('valueClick')).toBeUndefined()
  })

  it('follows a finger through its days, and the arrow keys', async () => {
    // The last reading is of 24 March, so the chart opens with its last five days, from the 20th.
    const chart = { ...chartOf([0, 5.6], [24 * 20, 7]), movableDays: 5 }
    const { view, plot, touch } = await open(chart)
    const shown = () => drawing.show.mock.lastCall?.[0] as TimeRange
    await touch('down', 100, 50)
    // Of 300 pixels for five days, 60 are one day: dragging to the right brings back the 19th to
    // the 23rd.
    await touch('move', 160, 50)
    // A move takes effect with the next animation frame, so the test waits for one.
    await new Promise(requestAnimationFrame)
    await flushPromises()
    expect(view.text()).toContain('2024-03-19 至 2024-03-23')
    expect(shown()[1] - shown()[0]).toBe(5 * dayMs)
    await touch('up', 160, 50)
    expect(view.emitted('valueClick')).toBeUndefined()

    // The second press reaches the earlier reading, which lies outside the days shown, so these
    // must move along with it.
    for (const key of ['ArrowLeft', 'ArrowLeft']) await plot.trigger('keydown', { key })
    await flushPromises()
    expect(view.text()).toContain('2024-03-04 至 2024-03-08')
    expect(view.get('.chart-bubble').text()).toContain('2024-03-04 12:00')
  })

  it('shows new readings, unless the user has moved to other days', async () => {
    const chart = (lastDay: number) => ({ ...chartOf([0, 5.6], [24 * lastDay, 7]), movableDays: 5 })
    const { view, touch } = await open(chart(20))
    await view.setProps({ chart: chart(21) })
    // Untouched, the window follows the new last reading from the 24th to the 25th.
    expect(view.text()).toContain('2024-03-21 至 2024-03-25')
    await touch('down', 100, 50)
    await touch('move', 160, 50)
    await new Promise(requestAnimationFrame)
    await view.setProps({ chart: chart(22) })
    // The drag has moved the window back by a day, to the 20th. The reading of the 26th must not
    // pull it away from there.
    expect(view.text()).toContain('2024-03-20 至 2024-03-24')
  })
})

it.each<[string, Chart, string, string]>([
  [
    'column',
    {
      kind: 'category',
      categories: ['上周', '本周'],
      series: [{ name: '达标率', shape: 'columns', values: [60, 70] }],
    },
    '.category-plot__place:nth-of-type(2)',
    '本周达标率 70',
  ],
  [
    'slice',
    { kind: 'pie', slices: [{ name: '1型', value: 3 }], tip: ({ name, value }) => `${name}:${value}` },
    'circle + circle',
    '1型:3',
  ],
])('tells of a tapped %s until it is tapped again', async (_, chart, part, text) => {
  const view = mount(ChartView, { props: { chart, label: '达标率' } })
  await view.get(part).trigger('click')
  // Without a `tip` the bubble joins category, series name and value, while a chart with its own
  // `tip` decides the whole text. Runs of white space from the markup count as one.
  expect(view.get('.chart-bubble').text().replace(/\s+/g, ' ')).toBe(text)
  await view.get(part).trigger('click')
  expect(view.find('.chart-bubble').exists()).toBe(false)
})
