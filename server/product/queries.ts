/*
 * Supplies sample parameters for two shop pages, both naming product 104.
 */
import type { SampleQueries } from '../control/screenAnswers'

const queries: SampleQueries = {
  '/pages/shop/shop-detail/shop-detail': () => ({ proId: 104 }),
  '/pages/shop/shop-comment/shop-comment': () => ({ pid: 104 }),
}
export default queries
