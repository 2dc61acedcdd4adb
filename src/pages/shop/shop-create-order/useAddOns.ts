import { computed, reactive, type Ref } from 'vue'
import { type AddOnOffer, checkoutEndpoints } from '@/api/checkout'
import { postShop } from '@/common/request'
import { type Basket, shopProductId } from '@/components/pages/shop/basket'
import { useLoaded } from '@/mixin/useLoaded'

/** Products that are cheaper together with this order. What is not offered right now is not bought either. */
export function useAddOns(basket: Basket, isPickedUp: Readonly<Ref<boolean>>) {
  const { lines, isShopCart, kind, isInternalBuy } = basket
  /** The requests for a group order and for an order from the cart have no field for them. */
  const hasRoom = !isShopCart && kind !== 'group' && !Number(isInternalBuy)
  const recommendProducts = useLoaded(
    () =>
      postShop(checkoutEndpoints.GetProductCollocationList, {
        productId: lines.map((line) => shopProductId(basket, line)).join(),
      }),
    { auto: false },
  )
  const checked = reactive(new Set<number>())
  const shown = computed((): readonly AddOnOffer[] => (isPickedUp.value ? [] : (recommendProducts.data ?? [])))
  const ticked = computed(() => shown.value.filter(({ ID }) => checked.has(ID)))

  return {
    shown,
    checked,
    ticked,
    proCollIds: computed(() => ticked.value.map(({ ID }) => ID).join()),
    load: async () => hasRoom && recommendProducts.reload(),
  }
}
export type AddOns = ReturnType<typeof useAddOns>
