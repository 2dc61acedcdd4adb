import { init, use, type EChartsCoreOption, type EChartsType } from 'echarts/core'
import { CanvasRenderer } from 'echarts/renderers'
import type { Size } from '../frame'
import type { TimeRange } from '../timeScale'

use([CanvasRenderer])

/** Writes what is drawn in a box of this size; of a movable chart only the part of its time that is shown. */
export type Drawer = (size: Size, shown?: TimeRange) => EChartsCoreOption

export interface Drawing {
  /** Another drawer brings another picture; the same one only what has changed in it. */
  draw(drawer: Drawer, size: Size, shown?: TimeRange): void
  dispose(): void
}

/** The library works through all that it is given; what a drawer gives again unchanged, it has already. */
const changesOf = (before: EChartsCoreOption, option: EChartsCoreOption): EChartsCoreOption =>
  Object.fromEntries(Object.entries(option).filter(([part, value]) => value !== before[part]))

/** The charts of one box. One of another kind needs another drawing: this one knows only the parts that were there when it began. */
export function openDrawing(box: HTMLElement): Drawing {
  let chart: EChartsType | undefined
  let drawnBy: Drawer | undefined
  let drawn: EChartsCoreOption = {}
  return {
    draw(drawer, size, shown) {
      chart ??= init(box, undefined, size)
      if (chart.getWidth() !== size.width || chart.getHeight() !== size.height) chart.resize({ ...size, silent: true })
      const option = drawer(size, shown)
      const isNew = drawer !== drawnBy
      chart.setOption(isNew ? option : changesOf(drawn, option), { silent: true, notMerge: isNew })
      drawnBy = drawer
      drawn = option
    },
    dispose: () => chart?.dispose(),
  }
}
