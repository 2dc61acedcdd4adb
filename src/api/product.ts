import { endpoint } from '@/common/endpoint'
import { codeOf, innerRowsOf, isRow, isYes, numberOf, numbers, type Row, rowOf, rowsOf, textOf, texts } from './answers'
import { type FullNumDiscount, readDiscount } from './orderLine'
import type { Yuan } from './priceUtil'
import { readCoupons, type ShopCoupon } from './shopCoupon'

/** The texts about a product, the same for all four kinds of sale. */
export interface ProductText {
  Title: string
  /** The line below the title. */
  Note: string
  /** A line of advertising. */
  PromoLanguage: string
  /** HTML from the shop; only `RichText` may show it. */
  Content: string
  /** Empty for none. */
  VideoID: string
}

/** The conditions of sale, the same for all variants of a product. */
export interface ProductTerms {
  /** The fewest pieces that are sold at once. */
  QuotaDown: number
  /** 1: from `MultipleNum` pieces on, each piece costs `MultipleAgePrice`. A variant has its own `MultipleAgePrice`. */
  IsMultiple: number
  MultipleNum: number
  MultipleAgePrice: Yuan
  /** 1: 禾点 may pay a part of the price. */
  IsIntegral: number
  /** 1: the buyer may choose the day of shipment, `Deliverytime` at the latest. */
  IsDeliveryTime: number
  Deliverytime: string
  /** 1: it can be picked up. */
  IsPickUpGoods: number
}

/** A product that is sold for money or for 禾点. */
export interface ShopProduct extends ProductText, ProductTerms {
  ID: number
  Cash: Yuan
  /** The price for the company's own people. */
  InternalPrice: Yuan
  /** The price in 禾点, for a points product. */
  ScoreCost: number
  /** 禾点 that one piece earns, for a product without variants. */
  GivePoint: number
  Thumb: string
  ProMidtwoImg: string
  StockNum: number
  BuyCount: number
  /** The most pieces of one order; 0 for no limit. */
  BuyNum: number
  /** 0: it may go into the cart. */
  IsAddCart: number
}

/** The variants of a product. Choosing a value for each attribute gives a variant. */
export interface ProductSku {
  SellAttrType: SkuAttribute[]
  SellAttr: SkuValue[]
  ProSkuInfo: SkuRecord[]
}
interface SkuAttribute {
  ID: number
  Name: string
}
export interface SkuValue {
  ID: number
  SellAttrTypeId: number
  SellAttrValue: string
  SellAttrValueId: number
}
/** A variant. A price that the shop has not sent is an empty text. */
export interface SkuRecord {
  ID: number
  /** Its values' ids in the attributes' order, joined by ";". */
  SellAttrIds: string
  SalePrice: Yuan
  InternalPrice: Yuan
  /** The price of each piece when several are bought. */
  MultipleAgePrice: Yuan
  GroupPrice: Yuan
  /** Pieces in stock. */
  Num: number
  /** The most that one buyer may have in a flash sale; 0 for no limit. */
  MaxSaleCount: number
  /** 禾点 that one piece earns. */
  GiveIntegral: number
}

export interface ProductPhoto {
  Pic: string
}
interface ProductVideo {
  CoverURL: string
  Plays: { Format: string; PlayURL: string }[]
}
interface FullReductionOffer {
  AmountSatisfied: number
  DiscountValue: number
}
/** One product of an offer that sells several at one price. */
interface CombinedProduct {
  ColloId: number
  ProBigImg: string
  Title: string
  Cash: Yuan
}
/** The shop's estimate of what the buyer will pay after all reductions. */
export interface EstimatedPrice {
  EstimatedPrice: Yuan
  SalePrice: Yuan
  GradePrice: Yuan
  IntegralPrice: Yuan
  CouponPrice: Yuan
}
/** A flash sale of the same product. */
interface RunningSale {
  /** 1: it is running. */
  isRushIng: number
  promotionId: number
  Cash: Yuan
}

export const readProductText = (row: Row): ProductText => ({
  ...texts(row, 'Title', 'Note', 'PromoLanguage', 'Content', 'VideoID'),
})

export const readProductTerms = (row: Row): ProductTerms => ({
  ...numbers(row, 'IsMultiple', 'MultipleNum', 'IsIntegral', 'IsDeliveryTime', 'IsPickUpGoods'),
  ...texts(row, 'MultipleAgePrice', 'Deliverytime'),
  QuotaDown: Math.max(1, numberOf(row.QuotaDown) ?? 1),
})

export function readSku(answer: unknown): ProductSku {
  const row = isRow(answer) ? answer : {} // a product without variants has none
  return {
    SellAttrType: innerRowsOf(row.SellAttrType).map((type) => ({ ...numbers(type, 'ID'), ...texts(type, 'Name') })),
    SellAttr: innerRowsOf(row.SellAttr).map((value) => ({
      ...numbers(value, 'ID', 'SellAttrTypeId', 'SellAttrValueId'),
      ...texts(value, 'SellAttrValue'),
    })),
    ProSkuInfo: innerRowsOf(row.ProSkuInfo).map((sku) => ({
      ...numbers(sku, 'ID', 'Num', 'MaxSaleCount', 'GiveIntegral'),
      ...texts(sku, 'SellAttrIds', 'SalePrice', 'InternalPrice', 'MultipleAgePrice', 'GroupPrice'),
    })),
  }
}

export const readPhotos = (answer: unknown): ProductPhoto[] =>
  rowsOf(answer)
    .map((row) => texts(row, 'Pic'))
    .filter(({ Pic }) => Pic)

export const productDetailEndpoints = {
  GetProDetail: endpoint.postShop<{ pid: number; isInternalBuy: 0 | 1 }, ShopProduct>(
    '/APIProduct/GetProDetail',
    (answer) => {
      const row = rowOf(answer)
      return {
        ...readProductText(row),
        ...readProductTerms(row),
        ...numbers(row, 'ID', 'ScoreCost', 'GivePoint', 'StockNum', 'BuyCount', 'BuyNum'),
        ...texts(row, 'Cash', 'InternalPrice', 'Thumb', 'ProMidtwoImg'),
        IsAddCart: codeOf(row.IsAddCart) ?? 1,
      }
    },
  ),
  GetProPhoto: endpoint.postShop<{ pid: number }, ProductPhoto[]>('/APIProduct/GetProPhoto', readPhotos),
  GetProSKU: endpoint.postShop<{ pid: number; isInternalBuy: 0 | 1 }, ProductSku>('/APIProduct/GetProSKU', readSku),
  GetCollocationPoruducts: endpoint.postShop<{ pId: number }, CombinedProduct[]>(
    '/APIProduct/GetCollocationPoruducts',
    (answer) =>
      rowsOf(answer).map((row) => ({ ...numbers(row, 'ColloId'), ...texts(row, 'ProBigImg', 'Title', 'Cash') })),
  ),
  GetCouponProduct: endpoint.postShop<{ pId: number }, ShopCoupon[]>('/APICoupon/GetCouponProduct', readCoupons),
  /** Claims a coupon. */
  AddCouponRecord: endpoint.postShop<{ couponId: number }>('/APICoupon/AddCouponRecord'),
  /** Claims several coupons, their ids joined by ",". The answer lists the ids of the claimed ones in the same form. */
  AddCouponRecordNum: endpoint.postShop<{ couponIds: string }, string>('/APICoupon/AddCouponRecordNum', textOf),
  /** What can be claimed in the coupon centre. */
  GetCouponsList: endpoint.postShop<void, ShopCoupon[]>('/APICoupon/GetCouponsList', readCoupons),
  GetGiftList: endpoint.postShop<{ proId: number }, { Title: string }[]>('/APIProduct/GetGiftList', (answer) =>
    rowsOf(answer).map((row) => texts(row, 'Title')),
  ),
  GetOrderPromotionsV2: endpoint.postShop<{ proId: number }, FullReductionOffer[]>(
    '/V2/APIProduct/GetOrderPromotions',
    (answer) => rowsOf(answer).map((row) => numbers(row, 'AmountSatisfied', 'DiscountValue')),
  ),
  GetPlay: endpoint.post<{ videoId: string }, ProductVideo>('/PlayVideo/GetPlay', (answer) => {
    const row = rowOf(answer)
    return { ...texts(row, 'CoverURL'), Plays: innerRowsOf(row.Plays).map((play) => texts(play, 'Format', 'PlayURL')) }
  }),
  /** Tells the shop which variant the user looks at; the name is empty without variants. */
  ProClickCount: endpoint.postShop<{ pid: number; sellAttrName: string }>('/APIProduct/ProClickCount'),
  /** The shop sends one offer or a list of them. */
  GetProductExchange: endpoint.getShop<{ proId: number }, { Remark: string }[]>(
    '/APIProduct/GetProductExchange',
    (answer) => rowsOf(isRow(answer) ? [answer] : answer || null).map((row) => texts(row, 'Remark')),
  ),
  GetFullNumDiscount: endpoint.getShop<{ proId: number }, FullNumDiscount[]>(
    '/APIProduct/GetFullNumDiscount',
    (answer) => rowsOf(answer).map(readDiscount),
  ),
  /** The picture of a mini-program's code that leads to `path` with the short query `scene`. */
  GetProductQRCode: endpoint.getShop<{ path: string; scene: string; imgTitle: string | undefined }, string>(
    '/APIProduct/GetProductQRCode',
    textOf,
  ),
  IsPromotion: endpoint.getShop<{ proId: number; sellAttrIds: string }, RunningSale>(
    '/APIProduct/IsPromotion',
    (answer) => {
      const row = isRow(answer) ? answer : {}
      return { ...numbers(row, 'isRushIng', 'promotionId'), ...texts(row, 'Cash') }
    },
  ),
  /** null if the shop gives no estimate. */
  GetEstimatedPrice: endpoint.getShop<{ proId: number; sellAttrIds: string }, EstimatedPrice | null>(
    '/APIProductDetails/GetEstimatedPrice',
    (answer) =>
      isRow(answer) ? texts(answer, 'EstimatedPrice', 'SalePrice', 'GradePrice', 'IntegralPrice', 'CouponPrice') : null,
  ),
}

/** Checks before an order. */
export const orderCheckEndpoints = {
  /** Id of the product to show in place of this one; 0 for none. */
  IsJumpProduct: endpoint.getShop<{ proId: number }, number>(
    '/APIOrder/IsJumpProduct',
    (answer) => numberOf(answer) ?? 0,
  ),
  IsJumpPromotionProduct: endpoint.getShop<{ promotionId: number }, number>(
    '/APIOrder/IsJumpPromotionProduct',
    (answer) => numberOf(answer) ?? 0,
  ),
  /** `Result` is true if the products of an unpaid order have not changed. Otherwise `Msg` says what has. */
  CheckOrderProduct: endpoint.getShop<{ orderId: string }, { Result: boolean; Msg: string }>(
    '/APIOrder/CheckOrderProduct',
    (answer) => ({ Result: isYes(rowOf(answer).Result), ...texts(rowOf(answer), 'Msg') }),
  ),
}

export const memberBuyPowerEndpoints = {
  /** Refused if the user may not buy the product. */
  MemberBuyPower: endpoint.postShop<{ pid: number }>('/APIOrder/MemberBuyPower'),
}
