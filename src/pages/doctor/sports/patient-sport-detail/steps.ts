/*
 * Turns counts of steps into a distance in kilometres and a line chart. Both read a count with
 * `numberOf`, so that a missing one stays apart from a counted 0.
 */
import type { DaySteps } from '@/api/stepCount'
import { numberOf } from '@/api/answers'
import { formatNumber } from '@/common/numberFormat'
import type { CategoryChart } from '@/components/common/chart/chart'

const metresPerStep = 0.8

export function distanceKm(steps: string | undefined): string {
  const count = numberOf(steps)
  return formatNumber(count === undefined ? undefined : (metresPerStep * count) / 1000, 2)
}

/** The oldest day stands first. A day without a count leaves its place empty. */
export function stepsChart(days: readonly DaySteps[]): CategoryChart {
  // `reverse` works in place, so it is given a copy. Otherwise the caller's list would be turned
  // round too.
  const oldestFirst = [...days].reverse()
  return {
    kind: 'category',
    categories: oldestFirst.map(({ ymd }) => ymd),
    scale: { unit: '步', min: 0 },
    series: [
      {
        name: '近七日微信步数',
        shape: 'line',
        color: 'theme',
        values: oldestFirst.map(({ num }) => numberOf(num) ?? null),
      },
    ],
    tip: ({ place, value }) => `${place}步数:${value}`,
  }
}
