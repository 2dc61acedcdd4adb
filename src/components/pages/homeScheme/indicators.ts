import type { StoredHomeSchemeReport } from '@/api/patientReport'
import { verdictOf } from '@/api/measures'
import { noValue } from '@/common/numberFormat'
import { cssColor } from '@/components/common/chart/colors'

type Field = keyof StoredHomeSchemeReport

interface Indicator {
  label: string
  field: Field
  unit?: string
  /** Normal values, one line for each group of patients. */
  reference?: readonly string[]
  /** The field in which the server says how it judges the value. */
  judgement?: Field
  /** The value has the colour of its judgement. */
  isMarked?: boolean
}

interface IndicatorGroup {
  title: string
  rows: readonly Indicator[]
}

const marked = (
  field: Field & `${string}`,
  label: string,
  unit: string,
  ...reference: readonly string[]
): Indicator => ({ label, field, unit, reference, judgement: `${field}Name` as Field, isMarked: true })

export const indicatorGroups: readonly IndicatorGroup[] = [
  {
    title: '基本信息',
    rows: [
      { label: '身高', field: 'h', unit: 'cm' },
      { label: '体重', field: 'w', unit: 'kg' },
      { label: 'BMI', field: 'BMI', reference: ['参考范围:18.5~23.9'], judgement: 'BMIName' },
      { label: '病型', field: 'bx' },
      { label: '病程：', field: 'bc', unit: '年' },
    ],
  },
  {
    title: '血糖',
    rows: [
      marked('rkxt', '入院空腹血糖：', ' mmol/L', '参考范围:4.4~7'),
      marked('lkxt', '离院空腹血糖：', ' mmol/L', '参考范围:4.4~7'),
      marked('rcxt2', '入院餐后两小时血糖：', '', '参考范围:4.4~10'),
      marked('lcxt2', '离院餐后两小时血糖：', '', '参考范围:4.4~10'),
      { label: '入院血糖达标率：', field: 'rxtd', unit: '%' },
      { label: '离院血糖达标率：', field: 'lxtd', unit: '%' },
      marked('thxhdb', '糖化血红蛋白（Hb1Ac）：', '', '参考范围:<7%'),
    ],
  },
  {
    title: '血压',
    rows: [
      marked('szyL', '舒张压（低压）：', 'mmHg', '60-80 (≤60岁)', '60-90 (>60岁)'),
      marked('ssyH', '收缩压（高压）：', 'mmHg', '90-130 (≤60岁)', '90-140 (>60岁)'),
    ],
  },
  {
    title: '血脂',
    rows: [
      marked('tc', '总胆固醇（TC）：', 'mmol/L', '参考范围:2.8~4.5'),
      marked('tg', '甘油三酯（TG）：', '', '参考范围:0.56~1.7'),
      marked('ldl', '低密度脂蛋白（LDL）：', '', '<2.6(未合并冠心病)', '<1.8(合并冠心病)'),
    ],
  },
]

/** A 0 says that nobody has given a value, also for a rate. */
export const isGiven = (report: StoredHomeSchemeReport, field: Field): boolean => Number(report[field] ?? '') !== 0

/** The value as it is stored, not rounded: the server judges 6.96 and 7.04 differently. */
export const indicatorText = (report: StoredHomeSchemeReport, { field, unit = '' }: Indicator): string =>
  isGiven(report, field) ? `${report[field]}${unit}` : noValue

/** How the server judges the value; empty if nobody has given one. */
export const judgementOf = (report: StoredHomeSchemeReport, { field, judgement }: Indicator): string =>
  judgement && isGiven(report, field) ? String(report[judgement] ?? '') : ''

/** The colour of a value that the server calls too high or too low; undefined for all others. */
export function judgementColor(judgement: string | number | undefined): string | undefined {
  const verdict = verdictOf(String(judgement ?? ''))
  return verdict && verdict !== 'normal' ? cssColor(verdict, 'text') : undefined
}
