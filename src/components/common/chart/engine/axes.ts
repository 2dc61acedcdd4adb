/*
 * Turns time, category and row charts into options for ECharts. `drawerOf` returns a function that
 * is called for each size and, while a chart is moved, for each shown range. Its first call for a
 * size prepares what does not depend on the shown range: the extent, the grid and the value axes.
 * Later calls only work out the frame, the horizontal axis and the series. Row charts skip all
 * this, as their option is the same for every size.
 */
import { BarChart, LineChart, ScatterChart, type LineSeriesOption } from 'echarts/charts'
import {
  GridSimpleComponent,
  MarkAreaComponent,
  type GridComponentOption,
  type MarkAreaComponentOption,
} from 'echarts/components'
import { use, type ComposeOption } from 'echarts/core'
import type { Band, CategoryChart, RowChart, Scale, TimeChart } from '../chart'
import { extentOf, frameOf, textWidth, xOf, type Extent, type Frame, type Size } from '../frame'
import { paint, tint, type Look } from '../look'
import { timeTicks, type TimeRange } from '../timeScale'
import { isNumber, plainNumber, type ValueRange } from '../valueScale'
import { categorySeries, rowSeries, timeSeries, type SeriesOption } from './series'

// The core of ECharts knows only what is registered here; a new series type or component in the
// options has to be added.
use([LineChart, BarChart, ScatterChart, GridSimpleComponent, MarkAreaComponent])

type AxesOption = ComposeOption<SeriesOption | GridComponentOption | MarkAreaComponentOption>

export function drawerOf(
  chart: TimeChart | CategoryChart | RowChart,
  look: Look,
): (size: Size, shown?: TimeRange) => AxesOption {
  // The check is for the key, so even `movableDays: undefined` turns the animation off.
  const common = {
    animation: !look.isStill && !('movableDays' in chart),
    animationDuration: 250,
    animationDurationUpdate: 0,
    textStyle: { fontFamily: look.font },
  }
  if (chart.kind === 'rows') return () => ({ ...common, ...rowsOption(chart, look) })
  let prepared: Prepared | undefined
  return (size, shown) => {
    // Compares the object, not its numbers. The caller has to pass the same `size` while moving,
    // else everything is prepared again.
    const isNew = prepared?.size !== size // a chart that is moved keeps its size
    if (!prepared || isNew) prepared = prepare(chart, size, look)
    const frame = frameOf(chart, prepared.extent, size, shown)
    const series = prepared.draw(frame)
    // The ground is only part of the first option for a size. Later options must be merged into
    // the earlier one, not replace it, or the ground is lost.
    return {
      ...common,
      ...prepared.still,
      xAxis: chart.kind === 'time' ? timeAxis(frame, look) : categoryAxis(chart, frame, look),
      series: isNew ? [ground(chart, frame, look), ...series] : series,
    }
  }
}

interface Prepared {
  size: Size
  extent: Extent
  /** What stays as it is while the chart is moved. */
  still: Pick<AxesOption, 'grid' | 'yAxis'>
  draw(frame: Frame): SeriesOption[]
}

function prepare(chart: TimeChart | CategoryChart, size: Size, look: Look): Prepared {
  // Taken from the whole chart, not from the shown part, so that the value axes stand still while
  // the curve moves.
  const extent = extentOf(chart, size)
  const frame = frameOf(chart, extent, size)
  const still: Prepared['still'] = {
    grid: { left: frame.left, top: frame.top, width: frame.width, height: frame.height, outerBoundsMode: 'none' },
    yAxis: [
      valueAxis(frame.values, chart.scale, look, 'left'),
      ...(frame.secondValues ? [valueAxis(frame.secondValues, chart.secondScale, look, 'right')] : []),
    ],
  }
  if (chart.kind === 'category') return { size, extent, still, draw: (frame) => categorySeries(chart, frame, look) }
  // Each series is prepared once here, and the function it gives is then called for every frame.
  const drawings = chart.series.map((series, order) => timeSeries(series, order, extent, look))
  return { size, extent, still, draw: (frame) => drawings.flatMap((draw) => draw(frame)) }
}

function axisText(look: Look) {
  return { color: look.token('text-2'), fontSize: look.em, fontFamily: look.font }
}

function timeAxis(frame: Frame, look: Look): AxesOption['xAxis'] {
  const ticks = timeTicks(frame.x, Math.floor(frame.width / (look.em * 4.6)))
  // The formatter gets only the number of a tick, so its text is looked up by time.
  const labels = new Map(ticks.map(({ at, label }) => [at, label]))
  const end = frame.left + frame.width + frame.right
  const fits = ({ at, label }: { at: number; label: string }): boolean =>
    xOf(frame, at) + textWidth(label, look.em) / 2 < end
  return {
    type: 'value',
    min: frame.x[0],
    max: frame.x[1],
    axisLine: { show: true, onZero: false, lineStyle: { color: look.token('line-strong') } },
    axisTick: { show: true, customValues: ticks.map(({ at }) => at), lineStyle: { color: look.token('line-strong') } },
    axisLabel: {
      ...axisText(look),
      margin: look.em * 0.8,
      customValues: ticks.filter(fits).map(({ at }) => at),
      formatter: (at: number) => labels.get(at) ?? '',
    },
    splitLine: { show: true, lineStyle: { color: look.token('line'), type: 'dashed' } },
  }
}

/** A name wider than its place goes on a second line; where the places are too narrow for that, some names are left out. */
function categoryAxis({ categories }: CategoryChart, frame: Frame, look: Look): AxesOption['xAxis'] {
  const place = frame.width / Math.max(1, categories.length)
  const widest = Math.max(0, ...categories.map((name) => textWidth(name, look.em)))
  // With an em of 13, a place of 40 and a widest name of 39, the name is too wide (39 > 36.1) but
  // fits on two lines. With a place of 12 and a name of 14 there is no room to break, and
  // ceil(19.2 / 12) = 2 keeps every second name.
  const isWide = widest > place - look.em * 0.3
  const isBroken = isWide && place > look.em * 2.1 && widest < place * 2
  const every = isWide && !isBroken ? Math.ceil((widest + look.em * 0.4) / place) : 1
  return {
    type: 'category',
    data: [...categories],
    axisLine: { show: true, onZero: false, lineStyle: { color: look.token('line-strong') } },
    axisTick: { show: false },
    axisLabel: {
      ...axisText(look),
      interval: every - 1,
      ...(isBroken ? { width: place - 2, overflow: 'break', lineHeight: look.em * 1.2 } : {}),
    },
  }
}

function valueAxis(range: ValueRange, scale: Scale = {}, look: Look, position: 'left' | 'right') {
  const { format = plainNumber, hidden } = scale
  // The range may have no HIGH or LOW, and then the axis gets no text for it.
  const edges = [range.LOW, range.HIGH].filter(isNumber)
  return {
    type: 'value' as const,
    position,
    show: !hidden,
    min: range.min,
    max: range.max,
    axisLine: { show: false },
    axisTick: { show: false, customValues: range.ticks },
    axisLabel: {
      ...axisText(look),
      margin: look.em * 0.5,
      customValues: [...range.ticks, ...edges],
      formatter: (value: number) => (value === range.HIGH ? 'HIGH' : value === range.LOW ? 'LOW' : format(value)),
    },
    splitLine: { show: position === 'left', lineStyle: { color: look.token('line') } },
  }
}

/** Target ranges, thresholds and the lanes of HIGH and LOW, below everything else. */
function ground({ scale }: TimeChart | CategoryChart, { values }: Frame, look: Look): LineSeriesOption {
  // A missing end reaches to the edge of the scale, not into the lanes. A threshold from 3.9 to
  // 3.9 has no height, so only its border is seen, as a line.
  const band = ({ from = values.from, to = values.to, color = 'normal' }: Band) => [
    { yAxis: from, itemStyle: { color: tint(look, color), borderColor: paint(look, color), borderWidth: 1 } },
    { yAxis: to },
  ]
  // A lane whose ends are equal does not exist and is left out.
  const lanes = [
    [values.min, values.from],
    [values.to, values.max],
  ]
    .filter(([from, to]) => from !== to)
    .map(([from, to]) => [{ yAxis: from, itemStyle: { color: look.token('ground') } }, { yAxis: to }])
  const areas = [...(scale?.bands ?? []).map(band), ...lanes]
  // A series without data that only carries the areas, since ECharts attaches a `markArea` to a
  // series. It is silent, so touches do not stop at it.
  return {
    type: 'line',
    id: 'ground',
    data: [],
    silent: true,
    markArea: { silent: true, animation: false, data: areas as NonNullable<MarkAreaComponentOption['data']> },
  }
}

function rowsOption(chart: RowChart, look: Look): AxesOption {
  const { rows, max } = chart
  // The columns use the whole box. A value above `max` widens the axis, so 120 with a `max` of 100
  // is not cut off, and `inverse` puts the first row at the top.
  return {
    grid: { left: 0, right: 0, top: 0, bottom: 0, outerBoundsMode: 'none' },
    xAxis: { type: 'value', min: 0, max: Math.max(max, ...rows.map(({ value }) => value)), show: false },
    yAxis: { type: 'category', inverse: true, data: rows.map(({ name }) => name), show: false },
    series: rowSeries(chart, look),
  }
}
