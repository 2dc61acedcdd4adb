import { computed, type Ref, shallowRef, watch } from 'vue'
import { checkoutEndpoints, type PieceDiscount } from '@/api/checkout'
import type { OrderCoupon } from '@/api/shopCoupon'
import { orNone } from '@/common/failure'
import { getShop, postShop } from '@/common/request'
import { type Basket, cartIds, productIds, questionOf } from '@/components/pages/shop/basket'
import { useLoaded } from '@/mixin/useLoaded'

/** The coupon that takes off most; of equal ones the first. */
const bestCoupon = (coupons: readonly OrderCoupon[]): OrderCoupon | undefined =>
  coupons
    .filter(({ IsCanUse }) => IsCanUse)
    .reduce<OrderCoupon | undefined>(
      (best, coupon) => (best && Number(best.Price) >= Number(coupon.Price) ? best : coupon),
      undefined,
    )

/** Coupons, the full reduction, and the discounts for several pieces. */
export function useDiscounts(
  basket: Basket,
  totalPrice: Readonly<Ref<number>>,
  /** Without coupon, add-ons and 禾点. */
  discountedPrice: Readonly<Ref<number>>,
) {
  const { first, isShopCart, lines, combinaId } = basket
  const coupon = shallowRef<OrderCoupon>()
  /** The coupon of which the buyer is reminded when they leave. */
  const currentConpon = shallowRef<OrderCoupon>()
  let isChosen = false

  const one = { proId: first.ProId, buyAmount: first.BuyNum, skuId: first.SKUInfoId }
  const pieceDiscount = (
    ofOne: typeof checkoutEndpoints.GetOrderLimitDiscount,
    ofCart: typeof checkoutEndpoints.GetOrderLimitDiscountCart,
  ) =>
    useLoaded(
      (): Promise<PieceDiscount | null> =>
        orNone(isShopCart ? getShop(ofCart, { cartIds: cartIds(basket) }) : getShop(ofOne, one)),
      { auto: false },
    )
  const singlePiece = pieceDiscount(
    checkoutEndpoints.GetLimitDiscountSingle,
    checkoutEndpoints.GetLimitDiscountSingleCart,
  )
  const quantity = pieceDiscount(checkoutEndpoints.GetOrderLimitDiscount, checkoutEndpoints.GetOrderLimitDiscountCart)

  const fullReduction = useLoaded(
    async () => (await postShop(checkoutEndpoints.GetOrderDiscount, questionOf(basket, coupon.value))).DiscountValue,
    { auto: false },
  )
  const coupons = useLoaded(
    () =>
      postShop(checkoutEndpoints.UnUseCoupons, {
        proIds: productIds(basket),
        orderAllCash: fullReduction.data === undefined ? totalPrice.value : discountedPrice.value,
        buyNum: lines.map(({ BuyNum }) => BuyNum).join(),
        type: isShopCart ? 'cart' : 'detail',
        cartIds: cartIds(basket),
      }),
    { auto: false },
  )
  watch(
    () => coupons.data,
    (known) => {
      if (!known) return // the login has lapsed
      const best = bestCoupon(known)
      const isGone = !!coupon.value && !known.some(({ ID, IsCanUse }) => IsCanUse && ID === coupon.value?.ID)
      if (!isChosen || isGone) coupon.value = best
      currentConpon.value ??= best
    },
    { flush: 'sync' },
  )

  /** Which coupons an order can take depends on its reductions, and these depend on the coupon. */
  async function load(): Promise<void> {
    // A combination offer has a price of its own, so discounts on its single products do not count.
    if (!combinaId) await Promise.all([singlePiece.reload(), quantity.reload()])
    await coupons.reload()
    await fullReduction.reload()
    await coupons.reload()
  }

  /** undefined takes none. */
  function selectCoupon(chosen: OrderCoupon | undefined): void {
    isChosen = true
    coupon.value = chosen
  }

  return {
    coupon,
    currentConpon,
    coupons,
    canUseConponList: computed(() => (coupons.data ?? []).filter(({ IsCanUse }) => IsCanUse)),
    cannotUseConponList: computed(() => (coupons.data ?? []).filter(({ IsCanUse }) => !IsCanUse)),
    fullReduction,
    quantity,
    singlePiece,
    load,
    selectCoupon,
  }
}
