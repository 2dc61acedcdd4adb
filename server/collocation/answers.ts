/*
 * Lists the shop's combinations and its products with a discount for several pieces, in the fields
 * that the pages read. The handlers just read the catalogue and are registered through `anyone`,
 * so they use no buyer and show general prices.
 */
import { collocationEndpoints, collocationProductEndpoints, limitDiscountEndpoints } from '@/api/collocation'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { findCombination, shopOf } from '../product/catalogue'
import { coverOf, rangeOf } from '../product/records'
import { timeText } from '../world/times'

/** Several products at one price, and several pieces at a better one. */
export default function collocation({ shop, world }: LocalServers) {
  // The page size is fixed at 10, and paging comes before the reshaping.
  shop.anyone.on(collocationEndpoints.GetCollocationList, ({ page }) =>
    pageOf(shopOf(world).combinations, page, 10).map(({ id, title, price, products }) => ({
      ID: id,
      Title: title,
      TotalCoin: price,
      OrderList: products.map(({ product }) => ({ proImg: coverOf(product) })),
    })),
  )
  shop.anyone.on(collocationProductEndpoints.GetCollProListByColloId, ({ colloId }) => {
    // An id that finds no combination gives an empty list here, while the checkout refuses it.
    const offer = findCombination(world, colloId)
    if (!offer) return []
    // The answer is a list with a single entry, which pairs the combination with its products.
    // `Cash` is a product's own price, `Price` that of the whole combination.
    const { id: ID, title: Title, price: Price, start, end, products } = offer
    return [
      {
        collModel: { ID, Title, Price, StartTime: timeText(start), EndTime: timeText(end) },
        List: products.map(({ product, count }) => ({
          ProductId: product.id,
          Title: product.title,
          Cash: product.price,
          Num: count,
          ProBigImg: coverOf(product),
          IsIntegral: product.takesPoints ? 1 : 0,
        })),
      },
    ]
  })
  // `Cash` comes from `rangeOf` and not from the product's `price` field as in the combination
  // above.
  shop.anyone.onGet(limitDiscountEndpoints.GetNumLimitPro, () =>
    shopOf(world)
      .products.filter(({ discount }) => discount)
      .map((product) => ({
        ID: product.id,
        Title: product.title,
        Cash: rangeOf(product).price,
        ProBigImg: coverOf(product),
        DiscountTitle: product.discount?.TitleName ?? '',
      })),
  )
}
