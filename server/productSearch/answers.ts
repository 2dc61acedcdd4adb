/*
 * Answers a product search by narrowing the catalogue by kind, coupon and words in a single pass,
 * then cutting out a page and turning just those products into records.
 */
import { productSearchEndpoints } from '@/api/productSearch'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { shopOf } from '../product/catalogue'
import type { Product } from '../product/products'
import { coverOf, hasRange, rangeOf } from '../product/records'
import { couponsOf } from '../shopCoupon/data'

const pageSize = 10

export default function productSearch({ shop, world }: LocalServers) {
  shop.anyone.on(productSearchEndpoints.SearchProList, ({ keyWord = '', coupon = '', page, proType }) => {
    // A coupon that is not found gives an empty list, which the filter below takes as no
    // restriction.
    const good = couponsOf(world).find(({ id }) => id === Number(coupon))?.productIds ?? []
    // These two kinds do not look at `isHidden`; the default for other values of `proType` does.
    const kinds: Record<string, (product: Product) => boolean> = {
      2: ({ points }) => points > 0,
      99: ({ entry }) => !!entry.isInternal,
    }
    const isOfKind = kinds[proType] ?? (({ entry }) => !entry.isHidden)
    // Dropping empty parts lets an empty search match everything. Each word must occur in the
    // title or note, in any order and regardless of case.
    const words = keyWord.split(/\s+/).filter(Boolean)
    const found = shopOf(world).products.filter(
      (product) =>
        isOfKind(product)
        && (!good.length || good.includes(product.id))
        && words.every((word) => `${product.title} ${product.entry.note}`.toLowerCase().includes(word.toLowerCase())),
    )
    return pageOf(found, page, pageSize).map(foundRecord)
  })
}

function foundRecord(product: Product) {
  const { id, title, entry, points } = product
  // The lowest variant price, from which InternalPrice is also derived: 19.9 times 80 is 1592, so
  // 15.92.
  const { price } = rangeOf(product)
  return {
    ID: id,
    Title: title,
    ProBigImg: coverOf(product),
    ProMidImg: coverOf(product),
    PromoLanguage: entry.slogan,
    Cash: price,
    InternalPrice: Math.round(price * 80) / 100,
    ScoreCost: points,
    HasSKU: hasRange(product) ? 1 : 0,
  }
}
