import { lazyPart } from '../lazyPart'

/** Fetches what draws curves while nobody waits for it: for a screen whose next tab is one. Else it comes with the first curve. */
export const fetchCharts = () => import('./TimeCurve.vue')

export const TimeCurve = lazyPart(fetchCharts)
