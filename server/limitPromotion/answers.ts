/*
 * Answers the flash-sale call by filtering the shop's sales by the world's clock and joining the
 * rest to their products for titles, prices and pictures. A sale counts from its start up to, but
 * not including, its end.
 */
import { limitPromotionEndpoints } from '@/api/limitPromotion'
import type { LocalServers } from '../core/localServers'
import { startNewsOf } from '../home/data'
import { findProduct, shopOf } from '../product/catalogue'
import { coverOf, rangeOf } from '../product/records'

/** The flash sales that run now. */
export default function limitPromotion({ shop, world }: LocalServers) {
  shop.anyone.on(limitPromotionEndpoints.GetLimitPro, ({ pageName }) => {
    // The home tab has a switch of its own; other pages get the running sales regardless of it.
    if (pageName === 'index' && !startNewsOf(world).isSaleOnHomeTab) return []
    const now = world.now()
    return shopOf(world)
      .flashSales.filter(({ start, end, onlyFor }) => !onlyFor && now >= start && now < end)
      .flatMap((sale) => {
        const product = findProduct(world, sale.productId)
        // An empty array makes flatMap drop the sale.
        if (!product) return []
        return {
          ID: sale.id,
          Title: product.title,
          Cash: rangeOf(product, sale.prices).price.toFixed(2),
          OriginalPrice: rangeOf(product).price.toFixed(2),
          ProBigImg: coverOf(product),
        }
      })
  })
}
