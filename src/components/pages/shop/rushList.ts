import { computed } from 'vue'
import { limitPromotionEndpoints, type RushProduct } from '@/api/limitPromotion'
import { amountText } from '@/api/priceUtil'
import { postShop } from '@/common/request'
import { useLoaded } from '@/mixin/useLoaded'
import { onShow } from '@/platform/page'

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

/** A sale that ends meanwhile says so when it is opened. */
const freshMs = 60_000

/**
 * What the flash sale of a tab offers. Sales end while the app lies in a pocket, and their prices with them: whoever comes back
 * sees those of the present one, or none.
 */
export function useRushList() {
  const sale = useLoaded(async () =>
    rushItems(await postShop(limitPromotionEndpoints.GetLimitPro, { getFrom: 'APP' }, { quiet: true })),
  )
  onShow(() => {
    if (sale.status !== 'loading' && Date.now() - sale.answeredAt >= freshMs) void sale.reload()
  })

  return {
    items: computed(() => (sale.isCurrent && sale.data) || []),
    /** There may be one. */
    isAwaited: computed(() => sale.data === undefined && sale.status !== 'failed'),
  }
}

export const rushItems = (products: readonly RushProduct[]): RushListItem[] =>
  products.map(({ ID, Title, Cash, ProBigImg, OriginalPrice }) => ({
    id: ID,
    name: Title,
    price: `￥${amountText(Cash)}`,
    img: ProBigImg,
    originalPrice: OriginalPrice,
  }))
