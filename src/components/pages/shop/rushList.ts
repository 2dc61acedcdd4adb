import { limitPromotionEndpoints, type RushProduct } from '@/api/limitPromotion'
import { amountText } from '@/api/priceUtil'
import { postShop } from '@/common/request'

/** A product of the flash sale. */
export interface RushListItem {
  id: number
  name: string
  /** With the sign of the currency. */
  price: string
  img: string
  originalPrice: number | string
}

/** Where a flash sale is sold: its number stands for the product, too. */
export const saleQuery = (promotionId: number) => ({ promotionId, proId: promotionId, productType: 'rush' }) as const

/** Empty without a sale, or when it cannot be read. */
export const getRushList = async (): Promise<RushListItem[]> =>
  rushItems(await postShop(limitPromotionEndpoints.GetLimitPro, { getFrom: 'APP' }).catch(() => []))

export const rushItems = (products: readonly RushProduct[]): RushListItem[] =>
  products.map(({ ID, Title, Cash, ProBigImg, OriginalPrice }) => ({
    id: ID,
    name: Title,
    price: `￥${amountText(Cash)}`,
    img: ProBigImg,
    originalPrice: OriginalPrice,
  }))
