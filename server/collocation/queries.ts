/*
 * Names the product combination with which the shop's combination screen opens as a sample.
 */
import type { SampleQueries } from '../control/screenAnswers'

const queries: SampleQueries = {
  '/pages/shop/shop-combine/shop-combine': () => ({ colloId: 5201 }),
}
export default queries
