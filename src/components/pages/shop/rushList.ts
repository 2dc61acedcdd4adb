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

/** The query of a flash sale's page, where `proId` is the number of the sale, too. */
export const saleQuery = (promotionId: number) => ({ promotionId, proId: promotionId, productType: 'rush' }) as const

/** The products of the present flash sale. */
export function useRushList() {
  const sale = useLoaded(
    async () => rushItems(await postShop(limitPromotionEndpoints.GetLimitPro, { getFrom: 'APP' }, { quiet: true })),
    { renewed: true },
  )

  return {
    items: computed(() => sale.data ?? []),
    isNone: computed(() => sale.data?.length === 0),
    /** The shop has not said yet whether there is a sale. */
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
