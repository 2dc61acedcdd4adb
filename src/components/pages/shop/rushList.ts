import { computed } from 'vue'
import { limitPromotionEndpoints, type RushProduct } from '@/api/limitPromotion'
import { sentAmount } from '@/api/priceUtil'
import { postShop } from '@/common/request'
import { useLoaded } from '@/mixin/useLoaded'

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

/** What the flash sale of a tab offers. */
export function useRushList() {
  const sale = useLoaded(
    async () => rushItems(await postShop(limitPromotionEndpoints.GetLimitPro, { getFrom: 'APP' }, { quiet: true })),
    { renewed: true },
  )

  return {
    items: computed(() => sale.data ?? []),
    isNone: computed(() => sale.data?.length === 0),
    /** There may be one. */
    isAwaited: computed(() => sale.data === undefined && sale.status !== 'failed'),
  }
}

export const rushItems = (products: readonly RushProduct[]): RushListItem[] =>
  products.map(({ ID, Title, Cash, ProBigImg, OriginalPrice }) => ({
    id: ID,
    name: Title,
    price: `￥${sentAmount(Cash)}`,
    img: ProBigImg,
    originalPrice: OriginalPrice,
  }))
