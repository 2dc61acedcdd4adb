/*
 * Keeps each user's cart and turns its lines into the rows the shop shows. A line holds only
 * product, variant and count; price, stock and discounts are looked up in the catalogue at each
 * request, so a row follows the product's present state. Adding and updating pass through the same
 * check of the count before the cart changes, so a refused request leaves it as it was.
 */
import { cartEndpoints, type CartRow } from '@/api/shopCart'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { findProduct, findVariant, mostOf, offerOf } from '../product/catalogue'
import { fullReductionOf } from '../product/discounts'
import { variantName } from '../product/products'
import { coverOf, valueIdsOf } from '../product/records'
import type { User } from '../world/users'
import { type CartLine, cartOf, purchaseOf } from './data'

export default function shopCart({ shop, world }: LocalServers) {
  // Product and variant together identify a line. Number() lets ids that arrive as text match the
  // stored numbers.
  const find = (user: User, productId: number, skuId: number): CartLine | undefined =>
    cartOf(user).find((line) => line.productId === Number(productId) && line.skuId === Number(skuId))

  /** Refuses more pieces than one order may have, or than there are. */
  function checkCount(user: User, line: Omit<CartLine, 'id'>) {
    // The id 0 only completes the type; purchaseOf doesn't read it, and a new line has none yet.
    const purchase = purchaseOf({ id: 0, ...line })
    const { stock, product } = offerOf(world, user, purchase)
    const most = mostOf(world, purchase)
    // A limit of 0 or none means no limit.
    if (most && line.count > most) refuse(refusalCode.refused, '您购买的产品已达到单笔限定数量')
    if (line.count > stock) refuse(refusalCode.refused, '超出单笔限定数量范围')
    // Written as a negation so that a count that is not a number is refused too: NaN >= 1 is
    // false.
    if (!(line.count >= product.least)) refuse(refusalCode.refused, `该商品${product.least}件起购`)
  }

  // Gives an array so that flatMap drops a line whose product is not found. A discount of
  // PromoteType 3 goes into FullNumDiscountInfo, others set IsLimitDiscount. Gifts a and b are
  // joined as "1,a|1,b".
  function rowOf(user: User, line: CartLine): CartRow[] {
    const product = findProduct(world, line.productId)
    if (!product) return []
    const variant = findVariant(product, line.skuId)
    // A product with variants needs one that still exists; a product without any sells as it is. A
    // line that can't be sold stays visible, marked by IsExceptSKU 1 and with the product's own
    // price.
    const isSold = product.isOnSale && (!!variant || !product.variants.length)
    const offer = isSold ? offerOf(world, user, purchaseOf(line)) : undefined
    const name = variant ? variantName(variant) : ''
    return [
      {
        ID: line.id,
        ProId: product.id,
        ProAttrId: line.skuId,
        ProTitle: product.title,
        ProImg: coverOf(product),
        ProAttr: name,
        SKUInfo: name,
        SKUInfoId: line.skuId,
        SellAttrIds: variant ? valueIdsOf(variant) : '',
        CurrentCash: offer?.unitPrice ?? product.price,
        BuyNum: line.count,
        QuotaDown: product.least,
        IsExceptSKU: isSold ? 0 : 1,
        OnSale: product.isOnSale ? 1 : 0,
        IsLimitDiscount: product.discount && product.discount.PromoteType !== 3 ? 1 : 0,
        IsIntegral: product.takesPoints ? 1 : 0,
        IsPickUpGoods: product.isPickUp ? 1 : 0,
        FullNumDiscountInfo: product.discount?.PromoteType === 3 ? [product.discount] : [],
        ProSendInfo: product.gifts.map((gift) => `1,${gift}`).join('|'),
        GradeDiscount: offer?.gradeName ? 1 : 0,
        GradeName: offer?.gradeName ?? '',
        IsExchange: product.entry.exchange ?? '',
      },
    ]
  }

  shop.on(cartEndpoints.GetCartList, (_, user) => cartOf(user).flatMap((line) => rowOf(user, line)))
  // Counts pieces, not lines: counts of 2, 1 and 1 give 4.
  shop.on(cartEndpoints.GetMyCarNum, (_, user) => cartOf(user).reduce((sum, { count }) => sum + count, 0))

  shop.on(cartEndpoints.AddCart, ({ pid, buyNum, proAttrId }, user) => {
    const known = find(user, pid, proAttrId)
    // Adds to what is in the cart, so the limits hold for the sum: 2 there and 3 more are checked
    // as 5.
    const line = { productId: Number(pid), skuId: Number(proAttrId), count: buyNum + (known?.count ?? 0) }
    checkCount(user, line)
    if (known) known.count = line.count
    else cartOf(user).unshift({ id: world.nextId(), ...line })
  })

  shop.on(cartEndpoints.UpdateCart, ({ pid, proAttrId, buyNum }, user) => {
    const line = find(user, pid, proAttrId) ?? refuse(refusalCode.refused, '购物车里没有该商品')
    // Here the number replaces the old count; the check gets a copy, so a refusal leaves the line
    // alone.
    checkCount(user, { ...line, count: buyNum })
    line.count = buyNum
  })

  shop.on(cartEndpoints.DeleteCart, ({ pid, skuId }, user) => {
    const line = find(user, pid, skuId) ?? refuse(refusalCode.refused, '购物车里没有该商品')
    cartOf(user).splice(cartOf(user).indexOf(line), 1)
  })

  shop.on(cartEndpoints.GetOrderDiscountDetails, ({ cartPrice }) => fullReductionOf(cartPrice))
}
