import { innerRowsOf, numberOf, textOf } from '@/api/answers'
import type { TeamStatistic } from '@/api/statistics'
import type { RowChart } from '@/components/common/chart/chart'

const valueIn = (statistics: readonly TeamStatistic[], key: string): unknown =>
  statistics.find((statistic) => String(statistic.key) === key)?.value

/** A figure as the server has written it; "0" if it sends none. */
export const figureIn = (statistics: readonly TeamStatistic[], key: string): string =>
  textOf(valueIn(statistics, key)) || '0'

/**
 * One bar for each row of the server, in its order, with the percentage of readings on target. The higher it is, the
 * stronger the colour.
 */
export function attainmentChart(
  statistics: readonly TeamStatistic[],
  key: string,
  nameField: string,
  title: string,
): { title: string; chart: RowChart } {
  const rows = innerRowsOf(valueIn(statistics, key)).map((row) => {
    const value = numberOf(row.ratio) ?? 0
    return { name: textOf(row[nameField]), value, color: strength(value) }
  })
  return { title, chart: { kind: 'rows', rows, max: 100, label: ({ name, value }) => `${name} ${value}%` } }
}

function strength(percent: number): `#${string}` {
  const opacity = Math.min(1, Math.max(0.2, percent / 100))
  return `#5cb64e${Math.round(opacity * 255)
    .toString(16)
    .padStart(2, '0')}`
}
