import type { Chart, Scale } from './chart'
import { timeSpan } from './frame'
import { rangeText, type TimeRange } from './timeScale'

/** What the axes leave out: the unit of the left scale, the days with their year, the unit of the right scale. */
export function headOf(chart: Chart, shown?: TimeRange): string[] {
  if (chart.kind !== 'time' && chart.kind !== 'category') return []
  const unitOf = (scale: Scale = {}): string => (scale.hidden ? '' : (scale.unit ?? ''))
  const second = chart.series.some(({ onSecondScale }) => onSecondScale) ? unitOf(chart.secondScale) : ''
  const days = chart.kind === 'time' && chart.series.some(({ readings }) => readings.length)
  return [unitOf(chart.scale), days ? rangeText(shown ?? timeSpan(chart)) : '', second].filter(Boolean)
}
