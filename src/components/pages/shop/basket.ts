import type { OrderQuestion } from '@/api/checkout'
import type { OrderLine, ProductKind } from '@/api/orderLine'
import type { Yuan } from '@/api/priceUtil'
import { newDeviceProductConfig } from '@/api/shopCampaigns'
import type { OrderCoupon } from '@/api/shopCoupon'
import type { PageQueries } from '@/platform/navigation'

/** What is being ordered; nothing of it changes on the way to the order. */
export interface Basket {
  lines: readonly OrderLine[]
  first: OrderLine
  kind: ProductKind
  isShopCart: boolean
  /** A combination offer, as the page before has written it; 0 for none. */
  combinaId: number | string
  combinaPrice: Yuan | undefined
  /** 1: at the price for the company's own people. */
  isInternalBuy: number | string
  reportID: string
  source: string
}

type Query = PageQueries['/pages/shop/shop-create-order/shop-create-order']

/** Undefined when there is nothing to order. */
export function basketOf(query: Query): Basket | undefined {
  const { type, products, productType = 'normal', combinaId, combinaPrice, isInternalBuy, source, ReportID } = query
  const [first] = products
  if (!first) return undefined
  return {
    lines: products,
    first,
    kind: productType,
    isShopCart: type === 'cart',
    combinaId: combinaId ? String(combinaId) : 0,
    combinaPrice: combinaId ? combinaPrice : undefined,
    isInternalBuy: isInternalBuy === undefined ? 0 : String(isInternalBuy),
    reportID: ReportID ?? '',
    source: source ?? '未知',
  }
}

export const productIds = ({ lines }: Basket): string => lines.map(({ ProId }) => ProId).join()
export const cartIds = ({ lines, isShopCart }: Basket): string => (isShopCart ? lines.map(({ ID }) => ID).join() : '')

/** The shop's number of the product. In a flash sale, `ProId` is the number of the sale instead. */
export const shopProductId = ({ kind }: Basket, line: OrderLine): number =>
  (kind === 'rush' ? line.RushProID : undefined) ?? line.ProId

const isAtShopPrice = ({ kind, isInternalBuy }: Basket): boolean => kind === 'normal' && !Number(isInternalBuy)

const isNewDevice = ({ lines }: Basket): boolean =>
  newDeviceProductConfig.IsNewDeviceActivity
  && lines.some(({ ProId }) => ProId === newDeviceProductConfig.ActivityProductId)

/** Whether coupons, discounts and the exchange for 禾点 apply to it. */
export const takesCoupons = (basket: Basket): boolean => isAtShopPrice(basket) && !isNewDevice(basket)

/** Whether 禾点 may pay a part of it. */
export const takesPoints = (basket: Basket): boolean =>
  (takesCoupons(basket) || basket.kind === 'rush' || basket.kind === 'group')
  && basket.lines.some(({ IsIntegral }) => IsIntegral === 1)

/** What the shop has to know of an order that is still being prepared, to say what applies to it. */
export function questionOf(basket: Basket, coupon: OrderCoupon | undefined): OrderQuestion {
  const { isShopCart, first, combinaId } = basket
  return {
    type: isShopCart ? 2 : 1,
    proId: isShopCart ? 0 : first.ProId,
    cartIds: cartIds(basket),
    buyAmount: isShopCart ? 0 : first.BuyNum,
    skuId: isShopCart ? 0 : first.SKUInfoId,
    combinaId,
    couponId: coupon?.CouponId ?? 0,
    couponRecordId: coupon?.ID ?? 0,
  }
}
