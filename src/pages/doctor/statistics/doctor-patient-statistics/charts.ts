/*
 * Turns the server's statistics about a counselor's patients into descriptions of charts; it
 * neither loads nor draws anything. Figures are read with `numberOf`, since they may come as
 * numbers, text or null. In line and column charts a missing figure becomes null and leaves a gap,
 * while rings, pies and the radar count it as 0. Many categories are taken from the field names of
 * the answer, so names and values have to stay in step.
 */
import { numberOf } from '@/api/answers'
import type {
  Figures,
  FigureTable,
  NamedCount,
  PatientCounts,
  PatientsGlucose,
  PatientsPressure,
} from '@/api/statistics'
import { formatNumber, noValue } from '@/common/numberFormat'
import type { CategoryChart, Chart, ChartColor, RadarChart, ShareChart, Tip } from '@/components/common/chart/chart'

/** A chart under its title, as the tabs show them one below the other. */
export interface TitledChart {
  title: string
  chart: Chart
  /** In rpx. */
  height?: number
  /** Whether the names of the series stand below. */
  legend?: boolean
}

/**
 * Writes the sign but does not convert: 70 becomes 70.00%. Fractions have to be multiplied by 100
 * before they get here.
 */
const percent = (value: number): string => `${formatNumber(value, 2)}%`
const oneDecimal = (value: number): string => formatNumber(value, 1)
const pointTip: Tip = ({ place, name, value }) => `${place} ${name}:${value}`
const sliceTip: Tip = ({ name, value }) => `${name}:${value}`
/**
 * Cuts `ending` from each name, so 上周达标率 without 达标率 is 上周. `valuesOf` walks the fields in the
 * same order, so both have to be given the same object if they are to match by place.
 */
const namesOf = (figures: Figures = {}, ending = ''): string[] =>
  Object.keys(figures).map((name) => name.replace(ending, ''))
/** A figure that was not measured is null, not 0: its place in the chart stays empty. */
const valuesOf = (figures: Figures = {}): (number | null)[] =>
  Object.values(figures).map((value) => numberOf(value) ?? null)

/**
 * The share of readings on target: last week, this week and in the whole system. `times` turns the server's figures
 * into per cent.
 */
export function ratesChart(figures: Figures | undefined, ending: string, color: ChartColor, times = 1): CategoryChart {
  // `value && value * times` hands null on as it is. Multiplied, null would turn into 0 and look
  // like a measured rate.
  return {
    kind: 'category',
    categories: namesOf(figures, ending),
    scale: { hidden: true, min: 0, max: 100 },
    series: [
      {
        name: '达标率',
        shape: 'columns',
        color,
        values: valuesOf(figures).map((value) => value && value * times),
        label: percent,
      },
    ],
  }
}

/** How many of all patients had such readings this week, for example low ones. */
export function patientsRing(
  name: string,
  color: ChartColor,
  { thisWeek, lastWeek, all }: { thisWeek: unknown; lastWeek: unknown; all: unknown },
): ShareChart {
  // Stays undefined if the figure is missing: the slice then counts 0, but the title shows
  // `noValue`. With 3 of 40 patients the rest is 37. `Math.max` keeps the rest from going below 0
  // when the total is missing or smaller than the count.
  const count = numberOf(thisWeek)
  return {
    kind: 'ring',
    slices: [
      { name, value: count ?? 0, color },
      { name: '其他', value: Math.max(0, (numberOf(all) ?? 0) - (count ?? 0)), color: 'rest' },
    ],
    centre: { title: `本周${count ?? noValue}`, subtitle: `上周${numberOf(lastWeek) ?? noValue}`, color },
  }
}

/** How this week's readings were judged. Each part is a fraction from 0 to 1. */
function verdictsRing(
  parts: readonly (readonly [name: string, fraction: unknown, color: ChartColor])[],
  centre: ShareChart['centre'],
): ShareChart {
  // A fraction of 0.125 becomes a slice of 12.5, and a missing one a slice of 0.
  return {
    kind: 'ring',
    slices: parts.map(([name, fraction, color]) => ({ name, value: 100 * (numberOf(fraction) ?? 0), color })),
    // Rounds to whole per cent, so 12.5 is written 13%.
    label: ({ name, value }) => `${name}${formatNumber(value)}%`,
    tip: sliceTip,
    centre,
  }
}

/**
 * The week is the first entry of a list. If the list is empty, the default gives three slices of 0
 * and a centre without a mean; the list itself has to be there.
 */
export function glucoseVerdicts({ 血糖比例: [week = {}] }: PatientsGlucose): ShareChart {
  return verdictsRing(
    [
      ['高血糖', week.高血糖比例, 'high'],
      ['低血糖', week.低血糖比例, 'low'],
      ['达标', week.正常血糖比例, 'normal'],
    ],
    { title: `${formatNumber(week.均值, 1)} mmol/L`, subtitle: '总体均值' },
  )
}

/**
 * Here the week is a single object, not a list as for glucose, and the centre holds a fixed title
 * instead of a mean.
 */
export function pressureVerdicts({ 本周血压比例: week }: PatientsPressure): ShareChart {
  return verdictsRing(
    [
      ['高血压', week.高血压占比, 'high'],
      ['低血压', week.低血压占比, 'low'],
      ['达标', week.正常血压占比, 'normal'],
    ],
    { title: '本周血压比例', subtitle: '总体均值' },
  )
}

/** The periods of the day: their means beside the system's, and how the readings were judged. */
export function glucosePeriodCharts(glucose: PatientsGlucose): TitledChart[] {
  // Each list holds its figures in its first entry. Only `parts` needs a default, because
  // `Object.entries` throws on undefined, whereas the helpers that take the means have defaults of
  // their own.
  const { 各时段实际均值, 各时段标准均值, 各时段比例 } = glucose
  const [means, systemMeans, parts = {}] = [各时段实际均值[0], 各时段标准均值[0], 各时段比例[0]]
  // The periods come from the patients' means, 早餐前实际 giving 早餐前. The other lines are fitted to
  // these periods by name.
  const categories = namesOf(means, '实际')
  // Picks the fields of one verdict, such as 早餐前达标 and 睡前达标 for 达标, and puts them under their
  // periods.
  const partsOf = (verdict: string) =>
    valuesAt(categories, Object.fromEntries(Object.entries(parts).filter(([name]) => verdictIn(name) === verdict)))
  return [
    {
      title: '各时段血糖(均值)',
      legend: true,
      chart: {
        kind: 'category',
        categories,
        scale: { unit: 'mmol/L', min: 4, max: 12 },
        tip: pointTip,
        series: [
          { name: '实际均值', shape: 'line', color: 'theme', values: valuesOf(means), label: oneDecimal },
          {
            name: '系统均值',
            shape: 'line',
            color: 'info',
            values: valuesAt(categories, systemMeans),
            label: oneDecimal,
          },
        ],
      },
    },
    {
      title: '各时段血糖比例',
      legend: true,
      chart: partsChart(categories, [
        ['达标', 'normal', partsOf('达标')],
        ['高血糖', 'high', partsOf('高血糖')],
        ['低血糖', 'low', partsOf('低血糖')],
      ]),
    },
  ]
}

/**
 * Puts each figure under the period with which its name begins. A period without a figure stays empty. If no name
 * begins with a period, the figures keep their order.
 */
function valuesAt(periods: readonly string[], figures: Figures = {}): (number | null)[] {
  // With the periods 早餐前, 早餐后 and 睡前, the figures 早餐前达标 70 and 睡前达标 50 give 70, null, 50.
  const names = Object.keys(figures)
  const found = periods.map((period) => names.find((name) => name.startsWith(period)))
  // Empty figures match no period either, so they give an empty list and not a row of nulls.
  return found.some(Boolean) ? found.map((name) => numberOf(name && figures[name]) ?? null) : valuesOf(figures)
}

/**
 * A name with none of these words gives undefined, so its figure is in none of the three lines.
 */
const verdictIn = (name: string): string | undefined =>
  ['达标', '高血糖', '低血糖'].find((verdict) => name.includes(verdict))

/**
 * The pressures carry no name of their part of the day. Both lists have to come in this order,
 * with an entry even for a part without readings.
 */
const dayParts = ['上午', '下午', '晚上']

export function pressureDayCharts({ 各时段血压 }: PatientsPressure): TitledChart[] {
  const { 系统: system, 患者: patients } = 各时段血压
  // Builds the same chart for the high or the low pressure; `usual` sets the ends of its scale.
  const means = (field: 'AvgPressureHigh' | 'AvgPressureLow', usual: { min: number; max: number }): CategoryChart => ({
    kind: 'category',
    categories: dayParts,
    scale: { unit: 'mmHg', ...usual },
    tip: pointTip,
    series: [
      {
        name: '系统',
        shape: 'line',
        color: 'info',
        values: system.map((part) => numberOf(part[field]) ?? null),
        label: String,
      },
      {
        name: '患者',
        shape: 'line',
        color: 'theme',
        values: patients.map((part) => numberOf(part[field]) ?? null),
        label: String,
      },
    ],
  })
  const perCent = (field: 'NormalRatio' | 'HighRatio' | 'LowRatio') =>
    patients.map((part) => {
      // Checked before multiplying, since 100 times undefined is NaN and not a gap.
      const fraction = numberOf(part[field])
      return fraction === undefined ? null : 100 * fraction
    })
  return [
    { title: '各时段高压(均值)', legend: true, chart: means('AvgPressureHigh', { min: 100, max: 160 }) },
    { title: '各时段低压(均值)', legend: true, chart: means('AvgPressureLow', { min: 60, max: 100 }) },
    {
      title: '各时段血压比例',
      legend: true,
      chart: partsChart(dayParts, [
        ['达标', 'normal', perCent('NormalRatio')],
        ['高血压', 'high', perCent('HighRatio')],
        ['低血压', 'low', perCent('LowRatio')],
      ]),
    },
  ]
}

/**
 * Takes values that are already per cent. Functions further up may use this constant because they
 * run after the module has been evaluated.
 */
const partsChart = (
  categories: readonly string[],
  parts: readonly (readonly [name: string, color: ChartColor, values: readonly (number | null)[]])[],
): CategoryChart => ({
  kind: 'category',
  categories,
  scale: { unit: '%', min: 0, max: 100 },
  tip: pointTip,
  series: parts.map(([name, color, values]) => ({ name, color, values, shape: 'line', label: percent })),
})

/** The patients by type of diabetes, age and the like. */
export function patientCharts(counts: PatientCounts): TitledChart[] {
  // Tables 2, 3 and 5 are read as one row whose field names are the categories, tables 4, 6 and 7
  // as one row for each slice.
  return [
    { title: '患者病型', chart: typesRadar(counts.Table2) },
    { title: '病程', chart: countsLine('病程', counts.Table3) },
    {
      title: '并发症',
      height: 400,
      chart: {
        kind: 'ring',
        slices: counts.Table4.map(({ Name, UserCount }) => ({ name: Name, value: numberOf(UserCount) ?? 0 })),
        label: ({ name, value }) => `${name}${value}人`,
        tip: sliceTip,
        centre: { title: '并发症' },
      },
    },
    { title: '年龄', chart: countsLine('年龄', counts.Table5) },
    { title: '性别', height: 400, chart: peoplePie(counts.Table6) },
    { title: 'BMI', height: 400, chart: peoplePie(counts.Table7) },
  ]
}

/**
 * Uses the first row. An empty table leaves `figures` undefined, which the defaults of the helpers
 * turn into no categories.
 */
const typesRadar = ([figures]: FigureTable): RadarChart => ({
  kind: 'radar',
  categories: namesOf(figures),
  series: [{ name: '患者病型', color: 'theme', values: valuesOf(figures).map((value) => value ?? 0) }],
})

const countsLine = (name: string, [figures]: FigureTable): CategoryChart => ({
  kind: 'category',
  categories: namesOf(figures),
  scale: { unit: '人', min: 0 },
  tip: pointTip,
  series: [{ name, shape: 'line', color: 'theme', values: valuesOf(figures), label: String }],
})

/**
 * An empty list from `flatMap` drops a row without a name, while a named row without a count stays
 * as 0.
 */
const peoplePie = (rows: readonly NamedCount[]): ShareChart => ({
  kind: 'pie',
  slices: rows.flatMap(({ name, value }) =>
    name === null ? [] : { name, value: numberOf(value) ?? 0, color: peopleColor(name) },
  ),
  label: ({ name, value }) => `${name}${value}人`,
  tip: sliceTip,
})

/**
 * The order matters: 正常过重 also contains 正常, and would be coloured as normal if that were tried
 * first. A name that fits nothing gets no colour of its own.
 */
function peopleColor(name: string): ChartColor | undefined {
  if (name.includes('过重')) return 'high'
  if (name.includes('正常')) return 'normal'
  if (name.includes('男')) return 'info'
  return name.includes('女') ? '#c0749a' : undefined
}
