import type { ShareChart, Slice } from '@/components/common/chart/chart'

/** A rate against what is missing to 100 per cent; none without a rate. */
export function rateChart(name: string, rate: number | undefined, color: Slice['color']): ShareChart | undefined {
  if (rate === undefined) return undefined
  return {
    kind: 'ring',
    slices: [
      { name, value: rate, color },
      { name: '剩余', value: 100 - rate, color: 'rest' },
    ],
  }
}
