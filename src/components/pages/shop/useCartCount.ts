import { computed } from 'vue'
import { cartEndpoints } from '@/api/shopCart'
import { onEvent } from '@/common/events'
import { checkLogin } from '@/common/loginUtil'
import { postShop } from '@/common/request'
import { isLogin } from '@/common/storage'
import { useLoaded } from '@/mixin/useLoaded'
import { useScreen } from '@/platform/page'
import { usePainted } from '@/platform/usePainted'

/** How much is in the cart, and the way there. A guest has none, and is not asked to log in for it. */
export function useCartCount() {
  const isPainted = usePainted()
  const count = useLoaded(
    async () => (isLogin() ? postShop(cartEndpoints.GetMyCarNum, undefined, { quiet: true }) : 0),
    {
      of: () => isPainted.value || undefined,
    },
  )
  const screen = useScreen()
  const recount = () => void count.reload()
  onEvent(['CartNumChange', 'OrderCreateSuccess'], recount)

  function openCart(): void {
    checkLogin({ success: () => screen.open('/pages/shop/shop-cart/shop-cart') })
  }
  return { cartCount: computed(() => count.data || undefined), recount, openCart }
}
