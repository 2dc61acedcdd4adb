/*
 * Serves the page of a single flash sale and checks its purchase limit. Each request first
 * resolves the sale together with its product; price, stock and limit then come from the sale,
 * while texts, photos and most terms come from the product. Start and end are passed on without
 * being compared with the present time.
 */
import { promotionEndpoints } from '@/api/promotion'
import type { LocalServers } from '../core/localServers'
import { refuse } from '../core/refuse'
import { boughtIn, findFlashSale, findProduct } from '../product/catalogue'
import type { FlashSale, Product } from '../product/products'
import { coverOf, findByValueIds, photosOf, rangeOf, skuOf, termsOf, textOfProduct } from '../product/records'
import { timeText } from '../world/times'
import { isNew } from '../world/users'

/** One flash sale: before, while and after it runs. */
export default function promotion({ shop, world }: LocalServers) {
  // Refuses with the same code whether the sale or its product is absent, so handlers can use both
  // without checking.
  const saleAt = (promotionId: number): { sale: FlashSale; product: Product } => {
    const sale = findFlashSale(world, promotionId)
    const product = sale && findProduct(world, sale.productId)
    return product ? { sale, product } : refuse(70001, '秒杀活动不存在')
  }

  shop.anyone.on(promotionEndpoints.GetRushProDetail, ({ promotionId }, user) => {
    const { sale, product } = saleAt(promotionId)
    if (sale.onlyFor === 'newcomers') {
      // This must come before the next check, since `isNew` needs a user.
      if (!user) refuse(70003, '请先登录')
      if (!isNew(user)) refuse(70002, '不能购买该商品')
    }
    const { price, stock, most } = rangeOf(product, sale.prices)
    // Title is taken out because this endpoint calls it TitleName. The fields written after the
    // spreads win, which is how IsMultiple becomes 0 even where the product has a price for many
    // pieces.
    const { Title, ...texts } = textOfProduct(product)
    return [
      {
        ...texts,
        ...termsOf(product),
        ID: sale.id,
        PID: product.id,
        TitleName: Title,
        ProductName: texts.Note,
        Cash: price,
        ProBigImg: coverOf(product),
        Stock: stock,
        SaleCount: sale.sold,
        MaxSaleCount: most,
        IsMultiple: 0,
        StartDate: timeText(sale.start),
        EndDate: timeText(sale.end),
      },
    ]
  })
  shop.anyone.on(promotionEndpoints.GetRushProPhoto, ({ promotionId }) =>
    photosOf(saleAt(promotionId).product).map((Pic) => ({ Pic })),
  )
  shop.anyone.on(promotionEndpoints.GetRushProSKU, ({ promotionId }) => {
    const { sale, product } = saleAt(promotionId)
    return skuOf(product, sale.prices)
  })
  shop.on(promotionEndpoints.CheckMaxSaleCount, ({ promotionId, sellAttrIds, buyAmount }, user) => {
    const { sale, product } = saleAt(promotionId)
    // 0 is the key of a product without variants. If a product with variants has no match, the
    // sale holds no entry for 0 and the limit below becomes 0, meaning none.
    const skuId = findByValueIds(product, sellAttrIds)?.id ?? 0
    const most = sale.prices.get(skuId)?.most ?? 0
    // True means the limit would be exceeded. With a limit of 2 and 1 already bought, 1 more gives
    // false and 2 more give true.
    return most > 0 && boughtIn(user, { kind: 'rush', id: promotionId, skuId }) + buyAmount > most
  })
}
