import { endpoint } from '@/common/endpoint'
import {
  innerRowsOf,
  isRow,
  numberOf,
  numbers,
  recordOrNull,
  type Row,
  rowIfAny,
  rowsOf,
  textOf,
  texts,
} from './answers'
import type { Yuan } from './priceUtil'

export interface GiftProduct {
  ProID: number
  ProImg: string
  Title: string
  Tips: string
  Note: string
}

export interface GiftCoupon {
  CouponId: number
  CouponName: string
  /** What the coupon is good for, as a text. */
  CounponType: string
  Price: Yuan
  Tips: string
  Note: string
  /** 2: the coupon leads to one product. */
  JumpLinkType: number
  JumpLinkProductId: number
}

/** What the shop gives to a new user. */
export interface GiftPack {
  productList?: GiftProduct[]
  couponList?: GiftCoupon[]
}

const readGiftProduct = (row: Row): GiftProduct => ({
  ...numbers(row, 'ProID'),
  ...texts(row, 'ProImg', 'Title', 'Tips', 'Note'),
})
const readGiftCoupon = (row: Row): GiftCoupon => ({
  ...numbers(row, 'CouponId', 'JumpLinkType', 'JumpLinkProductId'),
  ...texts(row, 'CouponName', 'CounponType', 'Price', 'Tips', 'Note'),
})

/** A list that the shop does not send stays undefined, since a pack without any list is not shown. */
function readGiftPack(answer: unknown): GiftPack | null {
  if (!isRow(answer)) return null
  const { productList, couponList } = answer
  return {
    ...(Array.isArray(productList) && { productList: rowsOf(productList).map(readGiftProduct) }),
    ...(Array.isArray(couponList) && { couponList: rowsOf(couponList).map(readGiftCoupon) }),
  }
}

/** Coupons that the user should not forget. */
interface CouponReminder {
  Num: number
  /** The text for the user. */
  Title: string
}

/** A banner. A tap leads to a list or to one thing: `UrlType` names the kind, `APPUrl` is the thing's id. */
export interface ShopAd {
  ImgPath: string
  UrlType: string
  APPUrl: string
}

/** A class of products, which has a tab of its own. "99" is what the company's own people can buy. */
export interface ProductClass {
  ID: string
  Title: string
  /** A number that is shown after the title. */
  num?: number | undefined
}

/** A cell of a grid of products, as the shop's first page and the lists of promotions show it; empty texts for what it lacks. */
export interface ProductCell {
  id: number
  img: string
  name: string
  /** Shown as the shop has written it. */
  price: string
  tip: string
  DiscountTitle: string
  /** On a small button behind the price. */
  buttonText: string
  /** "2": a picture across the whole width. */
  classType: string
  /** The price before the offer, shown as the shop has written it. */
  originalPrice: string
}

export interface ShopFloor {
  title: string
  proList: ProductCell[]
}

/** A product in the list of its class. */
interface FloorProduct {
  ID: number
  ProBigImg: string
  Title: string
  DiscountTitle: string
  /** Without the currency sign, and shown as it comes: "68.00起". */
  Cash: string
  buttonText: string
  PromoLanguage: string
}

const readCell = (row: Row): ProductCell => ({
  ...numbers(row, 'id'),
  ...texts(row, 'img', 'name', 'price', 'tip', 'DiscountTitle', 'buttonText', 'classType', 'originalPrice'),
})

/** The shop's first page. */
export const shopMain = {
  GetAdList: endpoint.postShop<void, { adList: ShopAd[]; notice: string }>('/APIProduct/GetAdList/1', (answer) => {
    const row = rowIfAny(answer)
    return {
      adList: innerRowsOf(row.adList).map((ad) => texts(ad, 'ImgPath', 'UrlType', 'APPUrl')),
      notice: textOf(row.notice),
    }
  }),
  /** The floors. The shop keeps them in a static file. */
  indexJson: endpoint.getShopJson<void, ShopFloor[]>('/api/APIProduct/GetProList', (answer) =>
    rowsOf(answer).map((row) => ({ ...texts(row, 'title'), proList: innerRowsOf(row.proList).map(readCell) })),
  ),
  GetCouponsRemind: endpoint.getShop<void, CouponReminder | null>('/APICoupon/GetCouponsRemind', recordOrNull),
  GetProClass: endpoint.postShop<void, ProductClass[]>('/APIProduct/GetProClass', (answer) =>
    rowsOf(answer).map((row) => ({
      ...texts(row, 'ID', 'Title'),
      num: numberOf(row.num),
    })),
  ),
  GetFloorProList: endpoint.postShop<{ categoryId: string }, FloorProduct[]>('/APIProduct/GetFloorProList', (answer) =>
    rowsOf(answer).map((row) => ({
      ...numbers(row, 'ID'),
      ...texts(row, 'ProBigImg', 'Title', 'DiscountTitle', 'Cash', 'buttonText', 'PromoLanguage'),
    })),
  ),
  GetRegisterCouponsList: endpoint.getShop<void, GiftPack | null>('/APICoupon/GetRegisterCouponsList', readGiftPack),
}
