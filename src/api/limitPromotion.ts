import { endpoint } from '@/common/endpoint'
import { numbers, rowsOf, texts } from './answers'
import type { Yuan } from './priceUtil'

/** A product in the list of the flash sale. */
export interface RushProduct {
  /** The id of the promotion, which is used in place of the product's. */
  ID: number
  Title: string
  /** Now and before the sale. */
  Cash: Yuan
  OriginalPrice: Yuan
  ProBigImg: string
}

/** Flash sales. A pop-up also sends the name of the page over which it opens. */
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
