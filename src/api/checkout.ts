import { getServerTimeStamp } from '@/common/dateFormat'
import { endpoint } from '@/common/endpoint'
import { isYes, numbers, type Row, rowIfAny, rowOf, rowsOf, textOf, texts } from './answers'
import { amountOf, type Yuan } from './priceUtil'
import { readAddresses, type ShopAddress } from './shopAddress'
import { type OrderCoupon, readOrderCoupons } from './shopCoupon'

/** A hospital or pharmacy where an order can be picked up. */
export interface PickUpPoint {
  ID: number
  HospName: string
  HospAddress: string
  /** Whether pick-up is offered. Only the value of the first point counts. */
  IsDefault: boolean
}

/** What a discount by pieces takes off an order. */
export interface PieceDiscount {
  /** Pieces that are needed. */
  FullNum: number
  /** What is still paid, in tenths of the price. */
  Discount: number
  /** Yuan taken off. */
  DiscountPrice: number
}

/** When points can pay, and what they are worth. */
interface PointsRules {
  /** The smallest sum of an order that can be paid with points, in yuan. */
  UseFullOrder: number
  /** Points that the user must have. */
  UseFullScore: number
  /** Yuan for one point. */
  MoneyPerIntegral: number
}

/** The points of a user, seen from one order. */
interface UsablePoints {
  AllUserScore: number
  /** Points that the user must have before any can be used. */
  UseFullScore: number
  /** How many this order takes. */
  UserUsableScore: number
  /** What these points are worth, in yuan. */
  MoneyPerIntegral: number
}

/** Describes the order for which the usable points or the full reduction are asked. */
export interface OrderQuestion {
  /** 2 for an order from the cart, 1 for any other. */
  type: 1 | 2
  /** The product; 0 for an order from the cart. */
  proId: number
  /** The cart's lines, joined by ","; empty for one product. */
  cartIds: string
  buyAmount: number
  skuId: number
  combinaId: number | string
  couponId: number
  couponRecordId: number
}

/** Test strips for points, once for each user. */
interface PointsExchange {
  ExchangeScore: number
  SendProductNum: number
}

/** A product that is cheaper together with this order. */
export interface AddOnOffer {
  /** Sent in `proCollIds`. */
  ID: number
  ProductId: number
  Title: string
  ProImg: string
  /** The price of the product alone, and together with the order. */
  Price: Yuan
  MinSalePrice: Yuan
  Num: number
}

/** A time in which paying costs less. */
export interface PayCampaign {
  StartTime: string
  EndTime: string
  /** What is still paid, in per cent. */
  Discount: number
}

/** The fields that every kind of new order has. */
interface NewOrder {
  addressType: 0
  /** 0 for an order that needs no address. */
  addressId: number
  /** The buyer's note. */
  postScript: string
  /** Id of the coupon that this user owns, not of the kind of coupon; 0 for none. */
  couponRecordId: number
  payScore: number
  platform: 'APP'
  /** 0 by express, 1 picked up. */
  deliverType: number
  /** "yyyy-MM-dd"; empty for at once. */
  deliveryTime: string
}

interface OneProduct {
  skuId: number | ''
  /** The variant in words. */
  property: string
  sellAttrIds: string
}

export interface NewCartOrder extends NewOrder {
  cartIds: string
  isExchange: 0 | 1
  deliveryScopeId: number
}

/** A product at its price or for points, a combination offer, the membership. */
export interface NewProductOrder extends NewOrder, OneProduct {
  proId: number
  buyAmount: number
  exchangeType: 1
  combinaId: number | string
  isExchange: 0 | 1 | false
  deliveryScopeId: number | ''
  /** The ticked add-ons, joined by ",". */
  proCollIds: string
  reportID?: string
  isInternalBuy?: number | string
}

/** A flash sale. */
export interface NewRushOrder extends NewOrder, OneProduct {
  promotionId: number
  num: number
  deliveryScopeId: number
  proCollIds: string
}

export interface NewGroupOrder extends NewOrder, OneProduct {
  groupActivityId: number | string
  /** 0 starts a group. */
  groupFoundId: number | string
  num: number
}

/** Without such a discount the shop refuses the request or sends null. */
const readPieceDiscount = (answer: unknown): PieceDiscount | null =>
  answer ? numbers(rowOf(answer), 'FullNum', 'Discount', 'DiscountPrice') : null

const readPickUpPoint = (row: Row): PickUpPoint => ({
  ...numbers(row, 'ID'),
  ...texts(row, 'HospName', 'HospAddress'),
  IsDefault: isYes(row.IsDefault),
})

const readAddOn = (row: Row): AddOnOffer => ({
  ...numbers(row, 'ID', 'ProductId', 'Num'),
  ...texts(row, 'Title', 'ProImg', 'Price', 'MinSalePrice'),
})

/** The number of a new order. Throws without one, since the order could not be paid. */
export function readOrderNumber(answer: unknown): string {
  const number = textOf(answer)
  if (!number) throw new Error('The shop has sent no order number')
  return number
}

/**
 * The part of the price that is paid during a campaign, such as 0.9. null if none runs at the moment, by the shop's clock;
 * its first and last second belong to it.
 */
export function campaignRatio(campaign: PayCampaign | null): number | null {
  if (!campaign) return null
  const { StartTime, EndTime, Discount } = campaign
  const now = Date.now()
  const isOff = now < getServerTimeStamp(StartTime) || now > getServerTimeStamp(EndTime)
  return isOff ? null : Discount / 100
}

export const readCampaign = (answer: unknown): PayCampaign | null => {
  if (!answer) return null
  const row = rowOf(answer)
  return { ...texts(row, 'StartTime', 'EndTime'), ...numbers(row, 'Discount') }
}

/** The requests while an order is prepared: what it will cost, and the order itself. */
export const checkoutEndpoints = {
  MoneyPerIntegral: endpoint.postShop<void, PointsRules>('/APIOrder/MoneyPerIntegral', (answer) =>
    numbers(rowOf(answer), 'UseFullOrder', 'UseFullScore', 'MoneyPerIntegral'),
  ),
  GetUserUsableScore: endpoint.postShop<OrderQuestion, UsablePoints>('/APIOrder/GetUserUsableScore', (answer) =>
    numbers(rowIfAny(answer), 'AllUserScore', 'UseFullScore', 'UserUsableScore', 'MoneyPerIntegral'),
  ),
  LoadAddress: endpoint.postShop<void, ShopAddress[]>('/APIAddress/LoadAddress', readAddresses),
  /** The freight, in yuan. */
  GetFareTempAmount: endpoint.postShop<
    {
      /** "id of the product,price of the line;" for each line that is sent. */
      pIdsAndPrice: string
      cityId: number
      totalCash: number
      /** The products that are sent, joined by ",". */
      pId: string
      isInternalBuy: number | string
    },
    Yuan
  >('/APIOrder/GetFareTempAmount', amountOf),
  /** All coupons of the user, each with whether this order can use it. */
  UnUseCoupons: endpoint.postShop<
    { proIds: string; orderAllCash: number; buyNum: string; type: 'cart' | 'detail'; cartIds: string },
    OrderCoupon[]
  >('/APIHome/UnUseCoupons', readOrderCoupons),
  /** A refusal may carry a hint for the buyer. */
  GetProductGift: endpoint.postShop<{ pid: number; buyAmount: number; cash: Yuan; skuId: number }, { Title: string }[]>(
    '/APIOrder/GetProductGift',
    (answer) => rowsOf(answer).map((row) => texts(row, 'Title')),
  ),
  SubmitOrder: endpoint.postShop<NewProductOrder, string>('/APIOrder/SubmitOrder', readOrderNumber),
  SubmitCartOrder: endpoint.postShop<NewCartOrder, string>('/APIOrder/SubmitCartOrder', readOrderNumber),
  /** The full reduction. */
  GetOrderDiscount: endpoint.postShop<OrderQuestion, { DiscountValue: number }>(
    '/APIOrder/GetOrderDiscount',
    (answer) => numbers(rowIfAny(answer), 'DiscountValue'),
  ),
  /** Empty without an offer. Refused with 70004 if the user has already used it. */
  GetProductExchange: endpoint.getShop<{ proIds: string }, PointsExchange | null>(
    '/APIOrder/GetProductExchange',
    (answer) => (answer ? numbers(rowOf(answer), 'ExchangeScore', 'SendProductNum') : null),
  ),
  /** The discount on all pieces of a product. */
  GetOrderLimitDiscount: endpoint.getShop<{ proId: number; buyAmount: number; skuId: number }, PieceDiscount | null>(
    '/APIOrder/GetOrderLimitDiscount',
    readPieceDiscount,
  ),
  GetOrderLimitDiscountCart: endpoint.getShop<{ cartIds: string }, PieceDiscount | null>(
    '/APIOrder/GetOrderLimitDiscountCart',
    readPieceDiscount,
  ),
  /** The discount on every second or third piece only. */
  GetLimitDiscountSingle: endpoint.getShop<{ proId: number; buyAmount: number; skuId: number }, PieceDiscount | null>(
    '/APIOrder/GetLimitDiscountSingle',
    readPieceDiscount,
  ),
  GetLimitDiscountSingleCart: endpoint.getShop<{ cartIds: string }, PieceDiscount | null>(
    '/APIOrder/GetLimitDiscountSingleCart',
    readPieceDiscount,
  ),
  GetDeliveryScopeListV2: endpoint.postShop<{ proIds: number; skuId: number | string }[], PickUpPoint[]>(
    '/V2/APIProductDetails/GetDeliveryScopeList',
    (answer) => rowsOf(answer).map(readPickUpPoint),
  ),
  GetProductCollocationList: endpoint.postShop<{ productId: string }, AddOnOffer[]>(
    '/APIOrder/GetProductCollocationList',
    (answer) => rowsOf(answer).map(readAddOn),
  ),
  /** Whether an order with one of these products waits to be paid. */
  HasUnpaid: endpoint.getShop<{ productId: string }, boolean>('/APIOrder/HasUnpaid', isYes),
  GetPayDiscount: endpoint.getShop<void, PayCampaign | null>('/APIOrderPayAnother/GetPayDiscount', readCampaign),
}

declare module '@/common/events' {
  interface AppEvents {
    /** An order was placed with products of the cart. */
    OrderCreateSuccess: NoPayload
  }
}
