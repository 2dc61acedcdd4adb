import type { ShareChart, Slice } from '@/components/common/chart/chart'

/** A ring with the rate and the rest up to 100 per cent. Without a rate there is no ring. */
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
