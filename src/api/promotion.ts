import { endpoint } from '@/common/endpoint'
import { isYes, numbers, rowsOf, texts } from './answers'
import { type NewRushOrder, readOrderNumber } from './checkout'
import type { Yuan } from './priceUtil'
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

/** A flash sale with its product. */
interface RushDetail extends Omit<ProductText, 'Title'>, ProductTerms {
  /** Id of the promotion. */
  ID: number
  /** Id of the product. */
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

/** One flash sale, before, while and after it runs. */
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
  /** True if the buyer has reached the limit for one buyer. */
  CheckMaxSaleCount: endpoint.postShop<{ promotionId: number; sellAttrIds: string; buyAmount: number }, boolean>(
    '/APIPromotion/CheckMaxSaleCount',
    isYes,
  ),
}
