import type { Component } from 'vue'
import { lazyPart } from '../lazyPart'

let known: Component | undefined

/** Fetches what draws curves while nobody waits for it: for a screen whose next tab is one. Else it comes with the first curve. */
export async function fetchCharts() {
  const { default: TimeCurve } = await import('./TimeCurve.vue')
  known = TimeCurve
  return TimeCurve
}

const LazyCurve = lazyPart(fetchCharts)

/** Once fetched, it is drawn together with what stands around it, not a frame later. */
export const timeCurve = (): typeof LazyCurve => (known as typeof LazyCurve | undefined) ?? LazyCurve
