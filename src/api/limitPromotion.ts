import { endpoint } from '@/common/endpoint'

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
  GetLimitPro: endpoint.postShop<{ getFrom: 'APP'; pageName?: string }, RushProduct[]>('/APIPromotion/GetLimitPro'),
}
