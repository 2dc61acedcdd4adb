import { limitPromotionEndpoints } from '@/api/limitPromotion'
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

/** Empty without a sale, or when it cannot be read. */
export async function getRushList(): Promise<RushListItem[]> {
  const products = await postShop(limitPromotionEndpoints.GetLimitPro, { getFrom: 'APP' }).catch(() => [])
  return products.map(({ ID, Title, Cash, ProBigImg, OriginalPrice }) => ({
    id: ID,
    name: Title,
    price: `￥${Cash}`,
    img: ProBigImg,
    originalPrice: OriginalPrice,
  }))
}
