import { endpoint } from '@/common/endpoint'
import { innerRowsOf, isRow, numbers, rowsOf, texts } from './answers'
import type { Yuan } from './priceUtil'

/** A combination offer in the list: several products at one price. */
interface CollocationOffer {
  /** Sent as `colloId`. */
  ID: number
  Title: string
  /** The price of the whole set. */
  TotalCoin: Yuan
  OrderList: { proImg: string }[]
}

interface CollocationProduct {
  ProductId: number
  Title: string
  /** The price of one piece without the offer. */
  Cash: Yuan
  /** Pieces in the set. */
  Num: number
  ProBigImg: string
  IsIntegral: number
}

/** One offer with its products; it can be bought between its two times. */
export interface Collocation {
  collModel: { ID: number; Title: string; Price: Yuan; StartTime: string; EndTime: string }
  List: CollocationProduct[]
}

/** A product with a discount on several pieces. */
interface DiscountedProduct {
  ID: number
  Title: string
  Cash: Yuan
  ProBigImg: string
  /** The discount in words. */
  DiscountTitle: string
}

export const collocationEndpoints = {
  /** Ten a page; `page` counts from 1. */
  GetCollocationList: endpoint.postShop<{ page: number }, CollocationOffer[]>(
    '/APIProduct/GetCollocationList',
    (answer) =>
      rowsOf(answer).map((row) => ({
        ...numbers(row, 'ID'),
        ...texts(row, 'Title', 'TotalCoin'),
        OrderList: innerRowsOf(row.OrderList).map((product) => texts(product, 'proImg')),
      })),
  ),
}

export const collocationProductEndpoints = {
  /** Only the first record counts. */
  GetCollProListByColloId: endpoint.postShop<{ colloId: number }, Collocation[]>(
    '/APIProduct/GetCollProListByColloId',
    (answer) =>
      rowsOf(answer).map(({ collModel, List }) => {
        const offer = isRow(collModel) ? collModel : {}
        return {
          collModel: { ...numbers(offer, 'ID'), ...texts(offer, 'Title', 'Price', 'StartTime', 'EndTime') },
          List: innerRowsOf(List).map((row) => ({
            ...numbers(row, 'ProductId', 'Num', 'IsIntegral'),
            ...texts(row, 'Title', 'Cash', 'ProBigImg'),
          })),
        }
      }),
  ),
}

export const limitDiscountEndpoints = {
  GetNumLimitPro: endpoint.getShop<void, DiscountedProduct[]>('/APIProduct/GetLimitDiscount', (answer) =>
    rowsOf(answer).map((row) => ({
      ...numbers(row, 'ID'),
      ...texts(row, 'Title', 'Cash', 'ProBigImg', 'DiscountTitle'),
    })),
  ),
}
