import { endpoint } from '@/common/endpoint'
import { codes, innerRowsOf, numberOf, numbers, type Row, rowOf, rowsOf, texts } from './answers'
import { type FullNumDiscount, type OrderLine, readDiscount } from './orderLine'

/** One line of the cart. Requests that change it name its product and its variant. */
export interface CartItem extends OrderLine {
  ID: number
  ProAttrId: number
  ProAttr: string
  /** The fewest pieces that are sold. */
  QuotaDown: number
  /** 1: the variant is no longer sold. */
  IsExceptSKU: number
  /** 1: the product is on sale. */
  OnSale: number
  IsLimitDiscount: number
  ProSendInfo: string
  GradeDiscount: number
  GradeName: string
  /** A hint above the line; empty for none. */
  IsExchange: string
}

/** A line as the shop sends it, with a list of discounts. Only the first one counts. */
export type CartRow = Omit<CartItem, 'FullNumDiscountInfo'> & { FullNumDiscountInfo: FullNumDiscount[] }

/** How far a total is from the next full reductions. Numbers are shown as they come. */
export interface FullReduction {
  AmountSatisfied: number
  DiscountValue: number
  /** What is missing; 0 once it is reached. */
  Balance: number
  AmountSatisfiedNext: number
  DiscountValueNext: number
  BalanceNext: number
}

/** Fields that the app does not know stay and are passed on to the order. */
const readCartRow = (row: Row): CartRow => ({
  ...(row as object),
  ...numbers(row, 'ID', 'ProId', 'ProAttrId', 'BuyNum', 'QuotaDown', 'GradeDiscount', 'SKUInfoId'),
  ...codes(row, 'IsExceptSKU', 'OnSale', 'IsLimitDiscount', 'IsIntegral', 'IsPickUpGoods'),
  ...texts(row, 'ProTitle', 'ProImg', 'ProAttr', 'CurrentCash', 'ProSendInfo', 'GradeName', 'IsExchange', 'SKUInfo'),
  FullNumDiscountInfo: innerRowsOf(row.FullNumDiscountInfo).map(readDiscount),
})

export const cartEndpoints = {
  GetCartList: endpoint.postShop<void, CartRow[]>('/APIShopCart/GetCartList', (answer) =>
    rowsOf(answer).map(readCartRow),
  ),
  /** Sets how many pieces a line has. */
  UpdateCart: endpoint.postShop<{ pid: number; proAttrId: number; buyNum: number }>('/APIShopCart/UpdateCart'),
  GetOrderDiscountDetails: endpoint.postShop<{ cartPrice: number }, FullReduction | null>(
    '/APIShopCart/GetOrderDiscountDetails',
    (answer) =>
      answer
        ? {
            ...numbers(rowOf(answer), 'AmountSatisfied', 'DiscountValue', 'Balance'),
            ...numbers(rowOf(answer), 'AmountSatisfiedNext', 'DiscountValueNext', 'BalanceNext'),
          }
        : null,
  ),
  DeleteCart: endpoint.postShop<{ pid: number; skuId: number }>('/APIShopCart/DeleteCart'),
  /** How many pieces are in the cart. */
  GetMyCarNum: endpoint.postShop<void, number>('/APIShopCart/GetMyCarNum', (answer) => numberOf(answer) ?? 0),
  AddCart: endpoint.postShop<{
    pid: number
    buyNum: number
    /** The variant's id and its text; 0 and empty without variants. */
    proAttrId: number
    proAttr: string
    reportID: string
  }>('/APIShopCart/AddCart'),
}
