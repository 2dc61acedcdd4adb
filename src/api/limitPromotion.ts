import { endpoint } from '@/common/endpoint'
import { type NewRushOrder, readOrderNumber } from './checkout'
import { rowsOf } from './answers'
import {
  type ProductPhoto,
  type ProductSku,
  type ProductTerms,
  type ProductText,
  readPhotos,
  readProductTerms,
  readProductText,
  readSku,
} from './product'
import { numbers, texts, type Yuan } from './shopAnswers'

/** A product in the list of the flash sale. */
export interface RushProduct {
  /** Of the promotion, which stands for the product, too. */
  ID: number
  Title: string
  /** Now and before the sale. */
  Cash: Yuan
  OriginalPrice: Yuan
  ProBigImg: string
}

/** A flash sale with its product. */
export interface RushDetail extends Omit<ProductText, 'Title'>, ProductTerms {
  /** Of the promotion. */
  ID: number
  /** The product's. */
  PID: number
  TitleName: string
  ProductName: string
  Cash: Yuan
  ProBigImg: string
  Stock: number
  SaleCount: number
  /** The most pieces of one buyer; 0 for no limit. */
  MaxSaleCount: number
  /** Date texts; the sale runs between them. */
  StartDate: string
  EndDate: string
}

/** Flash sales; a pop-up also names its page. */
export const limitPromotionEndpoints = {
  GetLimitPro: endpoint.postShop<{ getFrom: 'APP'; pageName?: string }, RushProduct[]>(
    '/APIPromotion/GetLimitPro',
    (answer) =>
      rowsOf(answer).map((row) => ({
        ...numbers(row, 'ID'),
        ...texts(row, 'Title', 'Cash', 'OriginalPrice', 'ProBigImg'),
      })),
  ),
}

/** One flash sale. */
export const promotionEndpoints = {
  /** The first record counts. */
  GetRushProDetail: endpoint.postShop<{ promotionId: number; getFrom: 'APP' }, RushDetail[]>(
    '/APIPromotion/GetProDetail',
    (answer) =>
      rowsOf(answer).map((row) => ({
        ...readProductText(row),
        ...readProductTerms(row),
        ...numbers(row, 'ID', 'PID', 'Stock', 'SaleCount', 'MaxSaleCount'),
        ...texts(row, 'TitleName', 'ProductName', 'Cash', 'ProBigImg', 'StartDate', 'EndDate'),
      })),
  ),
  GetRushProPhoto: endpoint.postShop<{ promotionId: number }, ProductPhoto[]>('/APIPromotion/GetProPhoto', readPhotos),
  GetRushProSKU: endpoint.postShop<{ promotionId: number }, ProductSku>('/APIPromotion/GetProSKU', readSku),
  AddPromotionOrder: endpoint.postShop<NewRushOrder, string>('/APIPromotion/AddPromotionOrder', readOrderNumber),
  /** True when the buyer has had as much as he may. */
  CheckMaxSaleCount: endpoint.postShop<{ promotionId: number; sellAttrIds: string; buyAmount: number }, boolean>(
    '/APIPromotion/CheckMaxSaleCount',
    (answer) => String(answer) === 'true',
  ),
}
