/*
 * Answers the requests of a product's page: details, variants, promotions, an estimated price,
 * reviews and the checks before buying. Handlers that need a product on sale fetch it through
 * productAt and then rename data of the neighbouring modules to the fields of the API. Those
 * registered under anyone may run without a user, which the price estimate allows for.
 */
import { memberBuyPowerEndpoints, orderCheckEndpoints, productDetailEndpoints } from '@/api/product'
import { commentEndpoints } from '@/api/shopComment'
import { pointsRules, usablePoints } from '../checkout/charges'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { pictureAddress } from '../core/pictures'
import { refuse } from '../core/refuse'
import { bestCouponFor } from '../shopCoupon/data'
import { timeText } from '../world/times'
import { fullReductions, successors } from './assortment'
import { checkBuyer, findProduct, shopOf } from './catalogue'
import { gradeOf } from './grades'
import { type Product, yuan } from './products'
import { coverOf, findByValueIds, photosOf, rangeOf, skuOf, termsOf, textOfProduct } from './records'
import { isOfKind, reviewsOf, veiled } from './reviews'

/** A product's page, whichever way it is sold. */
export default function product({ shop, main, world }: LocalServers) {
  // refuse does not return, so callers can rely on a product that is on sale. An unknown id ends
  // in the same refusal as one off sale.
  const productAt = (id: number | string): Product => {
    const product = findProduct(world, id)
    return product?.isOnSale ? product : refuse(30002, '商品已下架')
  }

  shop.anyone.on(productDetailEndpoints.GetProDetail, ({ pid }) => {
    const product = productAt(pid)
    // Cash comes from this range and not from product.price. InternalPrice is 80 percent of it: 68
    // gives 54.4.
    const { price, stock } = rangeOf(product)
    return {
      ...textOfProduct(product),
      ...termsOf(product),
      ID: product.id,
      Cash: price,
      InternalPrice: yuan(price * 0.8),
      ScoreCost: product.points,
      GivePoint: product.givenPoints,
      Thumb: coverOf(product),
      ProMidtwoImg: coverOf(product),
      StockNum: stock,
      BuyCount: product.sold,
      BuyNum: product.most,
      IsAddCart: product.entry.isCartless ? 1 : 0,
    }
  })
  shop.anyone.on(productDetailEndpoints.GetProPhoto, ({ pid }) => photosOf(productAt(pid)).map((Pic) => ({ Pic })))
  shop.anyone.on(productDetailEndpoints.GetProSKU, ({ pid }) => skuOf(productAt(pid)))
  shop.anyone.onGet(productDetailEndpoints.GetProductQRCode, () => '/local/files/app/img/my/mini_program_code.png')
  shop.anyone.on(productDetailEndpoints.ProClickCount, () => undefined)
  main.anyone.on(productDetailEndpoints.GetPlay, () => ({
    CoverURL: pictureAddress('血糖仪', 750, 750),
    Plays: [{ Format: 'mp4', PlayURL: '/local/files/app/video/product.mp4' }],
  }))

  shop.anyone.on(productDetailEndpoints.GetGiftList, ({ proId }) => productAt(proId).gifts.map((Title) => ({ Title })))
  shop.anyone.on(productDetailEndpoints.GetOrderPromotionsV2, () =>
    fullReductions.map(({ from, off }) => ({ AmountSatisfied: from, DiscountValue: off })),
  )
  shop.anyone.on(productDetailEndpoints.GetCollocationPoruducts, ({ pId }) => {
    const now = world.now()
    // The first combination that is running and contains the product wins. It includes its start
    // but not its end.
    const offer = shopOf(world).combinations.find(
      ({ start, end, products }) => now >= start && now < end && products.some(({ product }) => product.id === pId),
    )
    // Without an offer the list is empty, so the fallback id 0 never reaches an answer.
    return (offer?.products ?? []).map(({ product }) => ({
      ColloId: offer?.id ?? 0,
      ProBigImg: coverOf(product),
      Title: product.title,
      Cash: product.price,
    }))
  })
  shop.anyone.onGet(productDetailEndpoints.GetProductExchange, ({ proId }) => {
    const { exchange } = productAt(proId).entry
    return exchange ? [{ Remark: exchange }] : []
  })
  // The filter turns a missing discount into an empty list instead of a list holding undefined.
  shop.anyone.onGet(productDetailEndpoints.GetFullNumDiscount, ({ proId }) =>
    [productAt(proId).discount].filter((discount) => !!discount),
  )

  // The deductions build on each other: first the member's grade, then the coupon, then points.
  // With a price of 100, 9 tenths, a coupon of 10 and points worth 5, the steps are 90, 80 and 75.
  shop.anyone.onGet(productDetailEndpoints.GetEstimatedPrice, ({ proId, sellAttrIds }, user) => {
    const product = productAt(proId)
    // If the chosen values match no variant, the product's own price counts.
    const { price } = findByValueIds(product, sellAttrIds) ?? product
    const memberPrice = yuan((price * gradeOf(user).tenths) / 10)
    // takesPoints governs coupons as well as points. The cap keeps the rest from falling below
    // zero when a coupon is worth more than the price.
    const coupon = user && product.takesPoints ? Math.min(memberPrice, bestCouponFor(user, product, memberPrice)) : 0
    const rest = yuan(memberPrice - coupon)
    const byPoints = user && product.takesPoints ? usablePoints(user, rest) / pointsRules.forOneYuan : 0
    // An EstimatedPrice of -1 says that nothing is saved compared with the sale price.
    return {
      EstimatedPrice: rest - byPoints < price ? yuan(rest - byPoints) : -1,
      SalePrice: price,
      GradePrice: yuan(price - memberPrice),
      IntegralPrice: byPoints,
      CouponPrice: coupon,
    }
  })
  shop.anyone.onGet(productDetailEndpoints.IsPromotion, ({ proId, sellAttrIds }) => {
    const now = world.now()
    const variant = findByValueIds(productAt(proId), sellAttrIds)
    // Sales with onlyFor are passed over, so their price does not appear here. proId is converted
    // because the comparison is strict.
    const sale = shopOf(world).flashSales.find(
      ({ productId, start, end, onlyFor }) => productId === Number(proId) && !onlyFor && now >= start && now < end,
    )
    const piece = sale?.prices.get(variant?.id ?? 0)
    // A sale with no pieces left for this variant is answered as if there were no sale.
    return piece?.stock
      ? { isRushIng: 1, promotionId: sale?.id ?? 0, Cash: piece.price }
      : { isRushIng: 0, promotionId: 0, Cash: 0 }
  })

  shop.anyone.on(commentEndpoints.GetComment, ({ pid, pageIndex, pageSize, commentType }) => {
    // Filtering comes before paging, so that TotalCount, repeated in each row, counts all reviews
    // of the kind and not just those on the page.
    const reviews = reviewsOf(world, Number(pid)).filter((review) => isOfKind(review, commentType))
    return pageOf(reviews, pageIndex, pageSize).map(({ author, score, content, pictures, date }) => ({
      Photo: author.avatar,
      userName: veiled(author.name),
      Score: score,
      ReplayDate: timeText(date),
      Content: content,
      Img: pictures.join(','),
      TotalCount: reviews.length,
    }))
  })

  // 0 means that nothing has taken the product's place: 105 leads to 104, while 104 itself gives
  // 0.
  shop.onGet(orderCheckEndpoints.IsJumpProduct, ({ proId }) => successors.products[proId] ?? 0)
  shop.onGet(orderCheckEndpoints.IsJumpPromotionProduct, ({ promotionId }) => successors.promotions[promotionId] ?? 0)
  // productAt runs first, so a product off sale is refused before the buyer is checked.
  shop.on(memberBuyPowerEndpoints.MemberBuyPower, ({ pid }, user) => checkBuyer(user, productAt(pid)))
}
