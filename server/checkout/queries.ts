/*
 * Builds the product line that the order page expects, and a sample query that opens this page
 * with two pieces of one product. The price and grade come from `offerOf`, the function that also
 * prices real orders, so the line agrees with what the shop would charge this buyer. Without a
 * user or the product, the query is undefined.
 */
import type { OrderLine } from '@/api/orderLine'
import type { SampleQueries } from '../control/screenAnswers'
import { findProduct, offerOf } from '../product/catalogue'
import { type Product, variantName } from '../product/products'
import { coverOf, valueIdsOf } from '../product/records'
import type { User } from '../world/users'
import { worldOf } from '../world/users'

/** A product as its page passes it to the order page. */
export function orderLineFor(buyer: User, product: Product, BuyNum: number): OrderLine {
  // The first variant stands for the product. A product without variants gets id 0 and empty texts
  // further down.
  const [variant] = product.variants
  // The count is part of the question to `offerOf`, and a product with a price in 禾点 must be asked
  // for as `score`.
  const { unitPrice, gradeName } = offerOf(worldOf(buyer), buyer, {
    kind: product.points ? 'score' : 'normal',
    id: product.id,
    skuId: variant?.id ?? 0,
    count: BuyNum,
  })
  const name = variant ? variantName(variant) : ''
  // Flags are sent as 1 or 0. `FullNumDiscountInfo` is left out altogether for a product without a
  // discount, so the key itself is missing.
  return {
    ProId: product.id,
    ProTitle: product.title,
    CurrentCash: unitPrice,
    GradeName: gradeName,
    GradeDiscount: gradeName ? 1 : 0,
    BuyNum,
    ProImg: coverOf(product),
    SKUInfo: name,
    ProAttr: name,
    SKUInfoId: variant?.id ?? 0,
    ProAttrId: variant?.id ?? 0,
    SellAttrIds: variant ? valueIdsOf(variant) : '',
    IsIntegral: product.takesPoints ? 1 : 0,
    ScoreCost: product.points,
    IsLimitDiscount: product.discount ? 1 : 0,
    IsDeliveryTime: product.latestDelivery ? 1 : 0,
    Deliverytime: product.latestDelivery,
    IsPickUpGoods: product.isPickUp ? 1 : 0,
    ...(product.discount && { FullNumDiscountInfo: product.discount }),
  }
}

const queries: SampleQueries = {
  '/pages/shop/shop-create-order/shop-create-order': (user: User | undefined) => {
    const product = user && findProduct(worldOf(user), 74)
    return product && { type: 'detail', products: [orderLineFor(user, product, 2)], source: '商城首页' }
  },
}
export default queries
