/*
 * Previews what an order costs and turns the buyer's request into an order. Products, carts and
 * combinations are first brought into one form, a list of purchases. Previews send that list
 * through `priceLines` and `chargesOf`, while the order endpoints hand it to `submit`, which uses
 * the same two functions, so both follow the same price rules. The freight question and the coupon
 * question for a single product work with amounts from the request instead.
 */
import { checkoutEndpoints, type OrderQuestion, type PieceDiscount } from '@/api/checkout'
import { groupActivityEndpoints } from '@/api/groupActivity'
import { orderStatus } from '@/api/shopOrder'
import { promotionEndpoints } from '@/api/promotion'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { findOffer } from '../membership/data'
import { orderMembership } from '../membership/submit'
import { findCombination, findFlashSale, findProduct, type Purchase } from '../product/catalogue'
import { limitDiscountOf, singleDiscountOf } from '../product/discounts'
import { checkGroup } from '../product/groups'
import type { Combination } from '../product/products'
import { coverOf } from '../product/records'
import { regionsIn } from '../shopAddress/regions'
import { cartLines, cartOf, purchaseOf } from '../shopCart/data'
import { fits, isUsable, piecesOf } from '../shopCoupon/data'
import { orderCouponRecord } from '../shopCoupon/records'
import { ordersOf } from '../shopOrder/data'
import { pointsOf } from '../shopPoints/data'
import type { User } from '../world/users'
import { campaignsOf } from './campaigns'
import { chargesOf, fitsLines, pointsRules, priceLines, usablePoints } from './charges'
import { freightOf } from './freight'
import { addOnsOf, exchange, exchangedBy, isWithStrips } from './offers'
import { pickUpPointsOf } from './pickUp'
import { submit } from './submit'

/** Tells what an order would cost, and takes the orders. */
export default function checkout({ shop, world }: LocalServers) {
  // Request values may be text, so they become numbers here. Endpoints that know the kind of
  // purchase spread this result and set `kind` after it, which overrides the guess.
  const one = (proId: number | string, count: number | string, skuId: number | string): Purchase => ({
    // In a flash sale, `proId` is the promotion's id.
    kind: findFlashSale(world, proId) ? 'rush' : 'normal',
    id: Number(proId),
    skuId: Number(skuId),
    count: Number(count),
  })
  // An id of 0, an empty one or one that is no number means no combination, and the empty result
  // lets callers fall back with `??`. An id that finds nothing is refused.
  const combined = (combinaId: number | string): { combination?: Combination; purchases?: Purchase[] } => {
    if (!Number(combinaId)) return {}
    const combination = findCombination(world, combinaId) ?? refuse(refusalCode.refused, '组合购活动已经结束')
    // The counts come from the combination itself, so the amount in the request has no effect on
    // it.
    return { combination, purchases: combination.products.map(({ product, count }) => one(product.id, count, 0)) }
  }
  const asked = (user: User, { type, cartIds, proId, buyAmount, skuId, combinaId }: OrderQuestion) => {
    const { combination, purchases } = combined(combinaId)
    // A combination goes before the cart, and the cart (`type` 2) before the single product.
    const wanted = purchases ?? (type === 2 ? cartLines(user, cartIds).map(purchaseOf) : [one(proId, buyAmount, skuId)])
    return { buyer: user, purchases: wanted, ...(combination && { combination }) }
  }
  /** The costs before an address is chosen. A coupon that needs a larger order takes nothing off. */
  function chargesFor(user: User, question: OrderQuestion) {
    const basket = asked(user, question)
    const lines = priceLines(user, basket.purchases)
    // The search covers the buyer's own coupons, so an id that is not among them counts as no
    // coupon.
    const piece = piecesOf(user).find(({ id }) => id === Number(question.couponRecordId))
    // `chargesOf` refuses a coupon that the order is too small for, so it is tested first and left
    // out if it does not fit. The freight is 0 here because the basket has no province yet.
    return chargesOf(lines, { ...basket, ...(piece && fitsLines(piece, lines, 0) && { coupon: piece }) })
  }

  shop.on(checkoutEndpoints.GetOrderDiscount, (question, user) => ({
    DiscountValue: chargesFor(user, question).fullReduction,
  }))
  // With 100 禾点 for one yuan, a single 禾点 is worth 0.01 yuan.
  shop.on(checkoutEndpoints.MoneyPerIntegral, () => ({
    UseFullOrder: pointsRules.fromYuan,
    UseFullScore: pointsRules.fromPoints,
    MoneyPerIntegral: 1 / pointsRules.forOneYuan,
  }))
  shop.on(checkoutEndpoints.GetUserUsableScore, (question, user) => {
    // For a total of 50 yuan and a balance of 3000, half the total is 25 yuan or 2500 禾点, so 2500
    // are usable. `MoneyPerIntegral` is then 25, the worth of that whole amount and not of one 禾点
    // as in the answer above.
    const usable = usablePoints(user, chargesFor(user, question).total)
    return {
      AllUserScore: pointsOf(user),
      UseFullScore: pointsRules.fromPoints,
      UserUsableScore: usable,
      MoneyPerIntegral: usable / pointsRules.forOneYuan,
    }
  })

  shop.on(checkoutEndpoints.GetFareTempAmount, ({ pIdsAndPrice, cityId }) => {
    // The text holds `id,price` pairs split by semicolons: `104,60;111,45` adds up to 105 yuan,
    // which is sent free except to the far provinces. A part without a comma counts as 0.
    const goods = pIdsAndPrice.split(';').reduce((sum, part) => sum + Number(part.split(',')[1] ?? 0), 0)
    return freightOf(goods, provinceOf(cityId))
  })
  shop.on(checkoutEndpoints.GetDeliveryScopeListV2, (lines, user) =>
    pickUpPointsOf(
      user,
      lines.map(({ proIds }) => Number(proIds)),
    ),
  )

  shop.on(checkoutEndpoints.UnUseCoupons, ({ type, cartIds, proIds, orderAllCash }, user) => {
    // A cart is priced line by line by the shop. For a single product, the first id is paired with
    // the amount that the request gives.
    const sums =
      type === 'cart'
        ? priceLines(user, cartLines(user, cartIds).map(purchaseOf)).map(({ product, unitPrice, count }) => ({
            productId: product.id,
            yuan: unitPrice * count,
          }))
        : [{ productId: Number(proIds.split(',')[0]), yuan: orderAllCash }]
    // Used or otherwise unusable coupons are left out, but usable ones that do not fit this order
    // stay in the list and are marked by the result of `fits`.
    return piecesOf(user)
      .filter((piece) => isUsable(piece))
      .map((piece) => orderCouponRecord(piece, fits(piece.coupon, sums)))
  })

  // `find` decides which of the two discounts is looked for. Finding none is a refusal, not an
  // empty answer.
  const discounted = (user: User, purchases: readonly Purchase[], find: typeof limitDiscountOf): PieceDiscount =>
    find(priceLines(user, purchases)) ?? refuse(refusalCode.refused, '没有可享受的折扣')
  shop.onGet(checkoutEndpoints.GetOrderLimitDiscount, ({ proId, buyAmount, skuId }, user) =>
    discounted(user, [one(proId, buyAmount, skuId)], limitDiscountOf),
  )
  shop.onGet(checkoutEndpoints.GetLimitDiscountSingle, ({ proId, buyAmount, skuId }, user) =>
    discounted(user, [one(proId, buyAmount, skuId)], singleDiscountOf),
  )
  shop.onGet(checkoutEndpoints.GetOrderLimitDiscountCart, ({ cartIds }, user) =>
    discounted(user, cartLines(user, cartIds).map(purchaseOf), limitDiscountOf),
  )
  shop.onGet(checkoutEndpoints.GetLimitDiscountSingleCart, ({ cartIds }, user) =>
    discounted(user, cartLines(user, cartIds).map(purchaseOf), singleDiscountOf),
  )

  shop.on(checkoutEndpoints.GetProductGift, ({ pid }) =>
    (findProduct(world, pid)?.gifts ?? []).map((Title) => ({ Title })),
  )
  shop.onGet(checkoutEndpoints.GetProductExchange, ({ proIds }, user) => {
    const lines = proIds.split(',').flatMap((id) => {
      const product = findProduct(world, id)
      return product ? [{ product }] : []
    })
    // This test comes before the next one, so a buyer who has already exchanged is refused just
    // for orders with test strips; other orders get null.
    if (!isWithStrips(lines)) return null
    if (exchangedBy(user).isDone) refuse(70004, '您已参加过禾点换购试条活动')
    return { ExchangeScore: exchange.score, SendProductNum: 1 }
  })
  shop.on(checkoutEndpoints.GetProductCollocationList, ({ productId }) => {
    // Unknown ids are dropped. In the answer, `Price` is the product's usual price and
    // `MinSalePrice` the lower one it has together with the order.
    const products = productId.split(',').flatMap((id) => findProduct(world, id) ?? [])
    return addOnsOf(
      world,
      products.map((product) => ({ product })),
    ).map(({ id, product, price, count }) => ({
      ID: id,
      ProductId: product.id,
      Title: product.title,
      ProImg: coverOf(product),
      Price: product.price,
      MinSalePrice: price,
      Num: count,
    }))
  })
  // In a flash sale, `productId` is the promotion's id.
  shop.onGet(checkoutEndpoints.HasUnpaid, ({ productId }, user) => {
    const ids = productId.split(',').map(Number)
    // Both the product id and the id in the purchase are compared, because they differ in a flash
    // sale. Add-on lines carry no purchase, hence the guard. An unpaid order whose status has
    // moved on does not count.
    return ordersOf(user).some(
      ({ isPaid, status, lines }) =>
        !isPaid
        && status === orderStatus.unpaid
        && lines.some(({ productId, purchase }) => ids.includes(productId) || (purchase && ids.includes(purchase.id))),
    )
  })
  shop.anyone.onGet(checkoutEndpoints.GetPayDiscount, () => campaignsOf(world).pay)

  shop.on(checkoutEndpoints.SubmitCartOrder, (order, user) => {
    const lines = cartLines(user, order.cartIds)
    if (!lines.length) refuse(refusalCode.refused, '购物车里没有要结算的商品')
    const id = submit(user, lines.map(purchaseOf), order)
    // The cart is emptied after `submit`, so a refused order leaves it as it was. `lines` must
    // hold the cart's own objects: for a copy, `indexOf` gives -1 and `splice` would remove the
    // last entry.
    for (const line of lines) cartOf(user).splice(cartOf(user).indexOf(line), 1)
    return id
  })
  shop.on(checkoutEndpoints.SubmitOrder, (order, user) => {
    // Memberships are ordered through the same endpoint. They are sorted out first, before the id
    // is treated as a product's.
    if (findOffer(order.proId)) return orderMembership(user, order.proId)
    const { combination, purchases } = combined(order.combinaId)
    const isInternal = !!Number(order.isInternalBuy)
    const kind = findProduct(world, order.proId)?.points ? 'score' : 'normal'
    // `kind` stands after the spread, so it replaces what `one` found: a product with a price in
    // 禾点 is a `score` purchase, others are `normal`.
    const purchase = { ...one(order.proId, order.buyAmount, order.skuId), kind, isInternal } as const
    // For a combination its own purchases are used, and the single purchase built above is
    // ignored.
    return submit(user, purchases ?? [purchase], order, combination && { combination })
  })
  // The id is the promotion's, and `rush` is set whatever the lookup in `one` finds. `chargesOf`
  // counts no freight for this kind and refuses coupons.
  shop.on(promotionEndpoints.AddPromotionOrder, (order, user) =>
    submit(user, [{ ...one(order.promotionId, order.num, order.skuId), kind: 'rush' }], order),
  )
  shop.on(groupActivityEndpoints.CreateGroupOrder, (order, user) => {
    const activityId = Number(order.groupActivityId)
    // The group is checked before `submit` takes goods or 禾点.
    checkGroup(user, activityId, order.groupFoundId)
    return submit(user, [{ ...one(activityId, order.num, order.skuId), kind: 'group' }], order, {
      groupWish: { activityId, groupId: order.groupFoundId },
    })
  })
}

/**
 * Clears the last four digits to get from a city to its province: 440300 becomes 440000. An
 * unknown id gives an empty name, for which `freightOf` charges as for a province that is not far.
 */
const provinceOf = (cityId: number): string =>
  regionsIn(0).find(({ ID }) => Math.floor(Number(cityId) / 10_000) * 10_000 === ID)?.CName ?? ''
