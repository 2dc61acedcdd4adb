/*
 * Turns ring, pie, radar and gauge charts into options for the library. `drawerOf` holds on to the
 * chart and the look and returns a function of the size, which works out the whole layout anew at
 * each call; `optionOf` picks the builder by the chart's kind. Each builder first fits a radius
 * into the box, then derives its font sizes and line widths from that radius or from `look.em`.
 * Nothing is kept between calls, so a new size needs no more than another call.
 */
import {
  GaugeChart as Gauge,
  PieChart,
  RadarChart as Radar,
  type GaugeSeriesOption,
  type PieSeriesOption,
  type RadarSeriesOption,
} from 'echarts/charts'
import { RadarComponent, type RadarComponentOption } from 'echarts/components'
import { use, type ComposeOption } from 'echarts/core'
import { unknown } from '@/common/numberFormat'
import type { ChartColor, GaugeChart, RadarChart, ShareChart, Slice } from '../chart'
import { textWidth, type Size } from '../frame'
import { ink, paint, type Look } from '../look'
import { colorOf } from '../marks'
import { ringOf, sharesOf } from '../ring'
import { isNumber, plainNumber, valueRange } from '../valueScale'

// The core of the library draws only what is registered; the radar needs its coordinate system,
// `RadarComponent`, besides its series.
use([PieChart, Radar, Gauge, RadarComponent])

type RoundOption = ComposeOption<PieSeriesOption | RadarSeriesOption | GaugeSeriesOption | RadarComponentOption>

/**
 * Each call returns a new function, which `openDrawing` takes for another picture and draws
 * without merging. To redraw the same chart at another size, keep the function and call it again.
 */
export function drawerOf(chart: ShareChart | RadarChart | GaugeChart, look: Look): (size: Size) => RoundOption {
  return (size) => ({
    animation: !look.isStill,
    animationDuration: 250,
    animationDurationUpdate: 0,
    textStyle: { fontFamily: look.font },
    ...optionOf(chart, size, look),
  })
}

function optionOf(chart: ShareChart | RadarChart | GaugeChart, size: Size, look: Look): RoundOption {
  switch (chart.kind) {
    case 'ring':
    case 'pie':
      return { series: [slices(chart, size, look), centre(chart, size, look)] }
    case 'radar':
      return radar(chart, size, look)
    case 'gauge':
      return { series: gauge(chart, size, look) }
  }
}

function slices(chart: ShareChart, size: Size, look: Look): PieSeriesOption {
  const { x, y, outer, inner } = ringOf(chart, size)
  const shares = sharesOf(chart.slices)
  // The border is a gap in the card's colour between slices. With a single slice of any size it
  // would only cut a line into a closed ring, so it is left out.
  const isDivided = shares.filter(({ start, end }) => end > start).length > 1
  return {
    type: 'pie',
    silent: true,
    center: [x, y],
    radius: [inner, outer],
    itemStyle: { borderColor: look.token('card'), borderWidth: isDivided ? 2 : 0 },
    data: shares.length
      ? chart.slices.map((slice, index) => sliceData(slice, colorOf(slice.color, index), chart.label, look))
      : [{ value: 1, itemStyle: { color: paint(look, 'rest') }, label: { show: false } }],
    label: {
      fontSize: look.em,
      fontWeight: 'bold',
      fontFamily: look.font,
      lineHeight: look.em * 1.3,
      overflow: 'break',
      edgeDistance: 0,
    },
    labelLine: { length: look.em * 1.3, length2: look.em * 0.3 },
  }
}

function sliceData(slice: Slice, color: ChartColor, label: ShareChart['label'], look: Look) {
  // The label and its line share this condition, so that no line leads to an empty place. Slices
  // in the `rest` colour, and those of zero or less, go without.
  const show = !!label && color !== 'rest' && slice.value > 0
  return {
    value: Math.max(0, slice.value),
    itemStyle: { color: paint(look, color) },
    label: { show, formatter: () => label?.(slice) ?? '', color: ink(look, color) },
    labelLine: { show },
  }
}

/** The texts in the middle stand on a slice without size. */
function centre({ centre: texts, ...chart }: ShareChart, size: Size, look: Look): PieSeriesOption {
  const { x, y, inner } = ringOf(chart, size)
  const title = plain(texts?.title ?? '')
  const subtitle = plain(texts?.subtitle ?? '')
  const style = (text: string, largest: number) => {
    // `textWidth(text, 1)` is the width in ems, so the text fills at most 1.6 inner radii, or 80%
    // of the hole. With an inner radius of 60, four Chinese characters get 96 / 4 = 24 pixels,
    // unless `largest` allows less. The floor of 1 covers an empty text.
    const fontSize = Math.min(largest * look.em, (inner * 1.6) / Math.max(1, textWidth(text, 1)))
    return { fontSize, lineHeight: fontSize * 1.3, fontFamily: look.font, align: 'center' as const }
  }
  return {
    type: 'pie',
    silent: true,
    center: [x, y],
    radius: 0,
    data: texts ? [{ value: 1 }] : [],
    label: {
      position: 'center',
      // An empty subtitle is filtered out together with its line break, so the title then stands
      // alone in the middle.
      formatter: () => [`{title|${title}}`, subtitle && `{subtitle|${subtitle}}`].filter(Boolean).join('\n'),
      rich: {
        title: { ...style(title, 2), color: ink(look, texts?.color ?? 'rest'), fontWeight: 'bold' },
        subtitle: { ...style(subtitle, 1), color: look.token('text-2') },
      },
    },
  }
}

/** Braces and bars would be read as a style. */
function plain(text: string): string {
  // One space for each sign: "A|B" becomes "A B". `centre` does this before it measures the texts,
  // so the size fits what is shown.
  return text.replace(/[{}|]/g, ' ')
}

/** Each corner names its category and, below it, the values, so that nobody has to measure the net. */
function radar({ categories, series }: RadarChart, { width, height }: Size, look: Look): RoundOption {
  const textAt = (index: number): string =>
    series.map(({ values }) => (isNumber(values[index]) ? plainNumber(values[index]) : unknown)).join(' / ')
  // Only the upper end is used, as the `max` of every corner: all axes share one scale from zero,
  // and lengths can be compared between them.
  const { to } = valueRange(
    series.flatMap(({ values }) => values),
    {},
    { fromZero: true },
  )
  // The width keeps 4.2 em free on either side for the names, the height 6 em in all, of which 3.2
  // lie above the net. With em 16 and a box of 360 by 300, the sides allow 112.8 and the height
  // 204 / 1.85 = 110.3, so the height decides.
  const radius = Math.max(1, Math.min(width / 2 - look.em * 4.2, (height - look.em * 6) / 1.85))
  return {
    radar: {
      center: [width / 2, radius + look.em * 3.2],
      radius,
      axisNameGap: look.em * 0.5,
      splitNumber: 4,
      indicator: categories.map((name, index) => ({ name: `${name}\n${textAt(index)}`, max: to })),
      axisName: { color: look.token('text'), fontSize: look.em, fontFamily: look.font, lineHeight: look.em * 1.25 },
      splitArea: { show: false },
      splitLine: { lineStyle: { color: look.token('line') } },
      axisLine: { lineStyle: { color: look.token('line') } },
    },
    series: {
      type: 'radar',
      silent: true,
      data: series.map(({ values, color }, index) => {
        const paintColor = paint(look, colorOf(color, index))
        return {
          value: [...values],
          symbolSize: look.em * 0.5,
          itemStyle: { color: paintColor },
          lineStyle: { color: paintColor, width: look.em * 0.15 },
          areaStyle: { color: paintColor, opacity: 0.18 },
        }
      }),
    },
  }
}

function gauge(
  { value, max, step, title, color = 'theme' }: GaugeChart,
  { width, height }: Size,
  look: Look,
): GaugeSeriesOption {
  // The thickness of the ring. Ticks and split lines take it as a negative distance, which moves
  // them from inside the ring onto it, where they look like cuts in the card's colour.
  const arc = look.em * 1.4
  // The centre lies one radius below the top, and the open ring ends about 0.71 radii below the
  // centre, so 1.75 radii hold it. A box of 300 by 175 gives min(150, 100) = 100.
  const radius = Math.max(1, Math.min(width / 2, height / 1.75)) // the ring is open at its foot
  const paintColor = paint(look, color)
  return {
    type: 'gauge',
    silent: true,
    center: [width / 2, radius],
    radius,
    min: 0,
    max,
    splitNumber: Math.max(1, Math.round(max / step)),
    progress: { show: true, width: arc, itemStyle: { color: paintColor } },
    axisLine: { lineStyle: { width: arc, color: [[1, look.token('line')]] } },
    axisTick: { distance: -arc, length: arc * 0.4, splitNumber: 5, lineStyle: { color: look.token('card'), width: 1 } },
    splitLine: { distance: -arc, length: arc, lineStyle: { color: look.token('card'), width: 2 } },
    axisLabel: { show: false },
    pointer: { width: look.em * 0.5, length: '60%', itemStyle: { color: paintColor } },
    anchor: { show: true, size: look.em, itemStyle: { color: paintColor } },
    title: { show: false },
    detail: {
      // A function, because the library would replace `{value}` in a plain string. The font size
      // below keeps the title within 1.25 times the inner radius, just as `centre` fits its texts.
      formatter: () => title,
      offsetCenter: [0, '50%'],
      color: ink(look, color),
      fontSize: Math.min(look.em * 1.8, ((radius - arc) * 1.25) / Math.max(1, textWidth(title, 1))),
      fontWeight: 'bold',
      fontFamily: look.font,
    },
    data: [{ value }],
  }
}
