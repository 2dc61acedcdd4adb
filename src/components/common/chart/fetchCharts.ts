import type { Component } from 'vue'
import { lazyPart } from '../lazyPart'

let known: Component | undefined

/** Loads the code for curves ahead, for screens that lead to one. Otherwise it is loaded with the first curve. */
export async function fetchCharts() {
  const { default: TimeCurve } = await import('./TimeCurve.vue')
  known = TimeCurve
  return TimeCurve
}

const LazyCurve = lazyPart(fetchCharts)

/** If the code is loaded already, the curve is drawn at once, not a frame after its surroundings. */
export const timeCurve = (): typeof LazyCurve => (known as typeof LazyCurve | undefined) ?? LazyCurve
