import { endpoint } from '@/common/endpoint'
import { numberOf, rowsOf, textOf } from './answers'

/** A product in the flash sale. */
export interface RushProduct {
  /** Of the promotion, and of the product. */
  ID: number
  Title: string
  /** Yuan, now and before the sale. */
  Cash: number | string
  OriginalPrice: number | string
  ProBigImg: string
}

/** Flash sales; a pop-up also names its page. */
export const limitPromotionEndpoints = {
  GetLimitPro: endpoint.postShop<{ getFrom: 'APP'; pageName?: string }, RushProduct[]>(
    '/APIPromotion/GetLimitPro',
    (answer) =>
      rowsOf(answer).map((row) => ({
        ID: numberOf(row.ID) ?? 0,
        Title: textOf(row.Title),
        Cash: textOf(row.Cash),
        OriginalPrice: textOf(row.OriginalPrice),
        ProBigImg: textOf(row.ProBigImg),
      })),
  ),
}
