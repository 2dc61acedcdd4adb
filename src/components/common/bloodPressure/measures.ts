import type { ChartColor } from '@/components/common/chart/chart'
import type { Shape } from '@/components/common/chart/marks'

/** What a blood-pressure meter measures, in the order in which it is always shown. */
export type PressureMeasure = 'high' | 'low' | 'heartRate'

/** Name, unit, colour and shape are the same wherever a measure is shown, so that none is taken for another. */
export const pressureMeasures = {
  high: { name: '收缩压', shortName: '高压', unit: 'mmHg', color: '#8d6cc2', shape: 'circle' },
  low: { name: '舒张压', shortName: '低压', unit: 'mmHg', color: '#2b9c96', shape: 'square' },
  heartRate: { name: '心率', shortName: '心率', unit: '次/分钟', color: '#c0749a', shape: 'diamond' },
} as const satisfies Record<
  PressureMeasure,
  { name: string; shortName: string; unit: string; color: ChartColor; shape: Shape }
>

export const measureNames = Object.keys(pressureMeasures) as PressureMeasure[]

/** The days and times for which a plan can ask for a measurement. */
export const planDays = ['星期一', '星期二', '星期三', '星期四', '星期五', '星期六', '星期日']
export const planTimes = ['上午', '下午', '晚上']
