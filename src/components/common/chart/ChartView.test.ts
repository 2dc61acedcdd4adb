import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import type { Chart } from './chart'
import ChartView from './ChartView.vue'

const drawing = vi.hoisted(() => ({ draw: vi.fn(), dispose: vi.fn() }))
vi.mock('./engine/drawing', () => ({ openDrawing: () => drawing }))

let resize: (width: number, height: number) => void
beforeEach(() => {
  vi.stubGlobal(
    'ResizeObserver',
    class {
      constructor(notify: (entries: unknown[]) => void) {
        resize = (width, height) => notify([{ contentRect: { width, height }, target: document.body }])
      }
      observe(): void {}
      disconnect(): void {}
    },
  )
})
afterEach(() => vi.unstubAllGlobals())

const columns = (...values: number[]): Chart => ({
  kind: 'category',
  categories: ['上周', '本周'],
  series: [{ name: '达标率', shape: 'columns', values }],
})

it('draws once its box is seen, anew for new data, and frees the drawing with its screen', async () => {
  const view = mount(ChartView, { props: { chart: columns(60, 70), label: '达标率' } })
  await vi.dynamicImportSettled()
  resize(0, 0)
  await new Promise(requestAnimationFrame)
  expect(drawing.draw).not.toHaveBeenCalled()

  resize(360, 240)
  await vi.waitFor(() => expect(drawing.draw).toHaveBeenCalledTimes(1))
  await nextTick()
  expect(view.findAll('li').map((item) => item.text())).toContain('本周：达标率 70')

  const plot = view.get('.chart__plot')
  for (const key of ['ArrowLeft', 'ArrowLeft', 'Enter']) await plot.trigger('keydown', { key })
  expect(view.text()).toContain('上周')
  expect(view.emitted('valueClick')).toEqual([[0, { x: expect.any(Number), y: expect.any(Number) }]])

  await view.setProps({ chart: columns(60, 80) })
  await vi.waitFor(() => expect(drawing.draw).toHaveBeenCalledTimes(2))
  expect(drawing.dispose).not.toHaveBeenCalled()
  await view.setProps({ chart: { kind: 'ring', slices: [] } })
  await vi.waitFor(() => expect(drawing.draw).toHaveBeenCalledTimes(3))
  expect(drawing.dispose).toHaveBeenCalledTimes(1)

  view.unmount()
  expect(drawing.dispose).toHaveBeenCalledTimes(2)
})
