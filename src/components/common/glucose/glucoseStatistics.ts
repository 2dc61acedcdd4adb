import type { GlucosePeriodAverage, GlucoseStatistics } from '@/api/glucose'
import { glucoseText, levelOf } from '@/api/glucoseRules'
import { rateText } from '@/common/numberFormat'
import type { CategoryChart, ShareChart } from '@/components/common/chart/chart'

type Counts = GlucoseStatistics['Table3'][number]

/** How many readings of each mark there are. */
export function countsChart(counts: Counts): ShareChart {
  return {
    kind: 'ring',
    slices: [
      { name: '正常', value: counts.正常血糖次数 ?? 0, color: 'normal' },
      { name: '低血糖', value: counts.低血糖次数 ?? 0, color: 'low' },
      { name: '高血糖', value: counts.高血糖次数 ?? 0, color: 'high' },
    ],
    tip: ({ name, value }) => `${name}：${value}`,
  }
}

/** `countsChart` with the numbers written in the drawing. */
export function labelledCountsChart(counts: Counts): ShareChart {
  return {
    ...countsChart(counts),
    label: ({ name, value }) => `${name} ${value}次`,
    tip: ({ name, value }) => `${name}:${value}`,
    centre: { title: rateText(counts.正常血糖比例), subtitle: '达标率', color: 'normal' },
  }
}

/**
 * How many of five medals the user gets. `percent` is the share of users who are worse. Half a medal counts as a whole
 * one.
 */
export const medalCount = (percent: number): number => Math.round((percent * 5) / 100)

/**
 * Servers send the average 0 for a period without a reading, which is not drawn. An average without a judgement is shown
 * without a mark.
 */
export function averagesChart(averages: readonly GlucosePeriodAverage[]): CategoryChart {
  return {
    kind: 'category',
    categories: averages.map(({ Title }) => Title),
    scale: { unit: 'mmol/L', min: 0, max: 10 },
    series: [
      {
        name: '各时段血糖均值',
        shape: 'columns',
        color: '#ffffff',
        values: averages.map(({ avgXtsz }) => Number(avgXtsz) || null),
        marks: averages.map(({ HL }) => levelOf(HL)),
        label: glucoseText,
      },
    ],
    tip: ({ place, value }) => `${place}均值:${value}`,
  }
}
