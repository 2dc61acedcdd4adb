import { init, use, type EChartsCoreOption, type EChartsType } from 'echarts/core'
import { CanvasRenderer } from 'echarts/renderers'
import type { Size } from '../frame'
import type { TimeRange } from '../timeScale'

use([CanvasRenderer])

/** Writes what is drawn in a box of this size; of a movable chart only the part of its time that is shown. */
export type Drawer = (size: Size, shown?: TimeRange) => EChartsCoreOption

export interface Drawing {
  draw(size: Size, shown?: TimeRange): void
  dispose(): void
}

/** The library works through all that it is given; what a drawer gives again unchanged, it has already. */
const changesOf = (before: EChartsCoreOption, option: EChartsCoreOption): EChartsCoreOption =>
  Object.fromEntries(Object.entries(option).filter(([part, value]) => value !== before[part]))

/** One chart in its box. Another chart needs another drawing: this one knows only the parts that were there when it began. */
export function openDrawing(box: HTMLElement, drawer: Drawer): Drawing {
  let chart: EChartsType | undefined
  let drawn: EChartsCoreOption = {}
  return {
    draw(size, shown) {
      chart ??= init(box, undefined, size)
      if (chart.getWidth() !== size.width || chart.getHeight() !== size.height) chart.resize({ ...size, silent: true })
      const option = drawer(size, shown)
      chart.setOption(changesOf(drawn, option), { silent: true })
      drawn = option
    },
    dispose: () => chart?.dispose(),
  }
}
