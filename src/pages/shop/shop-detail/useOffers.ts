import { computed, ref, watch } from 'vue'
import type { FullNumDiscount } from '@/api/orderLine'
import { productDetailEndpoints as endpoints } from '@/api/product'
import { newDeviceProductConfig } from '@/api/shopCampaigns'
import type { ShopCoupon } from '@/api/shopCoupon'
import { events } from '@/common/events'
import { tellFailure } from '@/common/failure'
import * as loading from '@/common/loading'
import { checkLogin } from '@/common/loginUtil'
import { getShop, postShop } from '@/common/request'
import { getAccount, isLogin } from '@/common/storage'
import * as toast from '@/common/toast'
import { useLoaded } from '@/mixin/useLoaded'
import type { ShownProduct } from './productKinds'

/** The page goes on without them. */
const quiet = { quiet: true }

/** What makes an ordinary product cheaper or richer; the other kinds have none of it. */
export function useOffers(product: () => ShownProduct | undefined) {
  const proId = () => (product()?.ware.kind === 'normal' ? product()?.proId : undefined)
  /** Neither the company's own people nor the buyers of the new device get anything off. */
  const discountedId = () => (product()?.ware.isInternal || isNewDevice(proId()) ? undefined : proId())

  const reductions = useLoaded((id) => postShop(endpoints.GetOrderPromotionsV2, { proId: id }, quiet), {
    of: discountedId,
  })
  const gifts = useLoaded((id) => postShop(endpoints.GetGiftList, { proId: id }, quiet), { of: proId })
  const exchanges = useLoaded((id) => getShop(endpoints.GetProductExchange, { proId: id }, quiet), { of: discountedId })
  const discounts = useLoaded((id) => getShop(endpoints.GetFullNumDiscount, { proId: id }, quiet), { of: discountedId })
  const combined = useLoaded((pId) => postShop(endpoints.GetCollocationPoruducts, { pId }, quiet), { of: proId })
  const coupons = useLoaded((pId) => postShop(endpoints.GetCouponProduct, { pId }, quiet), { of: discountedId })
  /** Pieces of coupons that the user has got by opening the page. */
  const claimed = ref(0)

  /** The order says by itself what its discount is, so it waits for it. */
  async function discountOf(id: number): Promise<FullNumDiscount | undefined> {
    if (discounts.data && id === proId()) return discounts.data[0]
    const [first] = await getShop(endpoints.GetFullNumDiscount, { proId: id }).catch(() => [])
    return first
  }

  async function claimAll(offered: readonly ShopCoupon[]): Promise<void> {
    const account = getAccount()
    const couponIds = offered.map(({ ID }) => ID).join()
    const ids = await postShop(endpoints.AddCouponRecordNum, { couponIds }, quiet)
    const count = ids.split(',').filter(Boolean).length
    if (count) events.emit('COUPON_CHANGE', {})
    if (account === getAccount()) claimed.value = count
  }

  function claim(coupon: ShopCoupon): Promise<boolean> {
    return new Promise((resolve) => {
      checkLogin({
        async success() {
          try {
            await loading.show('正在领取', postShop(endpoints.AddCouponRecord, { couponId: coupon.ID }))
            toast.show('领取成功')
            events.emit('COUPON_CHANGE', {})
            void coupons.reload()
            resolve(true)
          } catch (failure) {
            tellFailure(failure)
            resolve(false)
          }
        },
        fail: () => resolve(false),
      })
    })
  }

  watch(
    () => coupons.data,
    (offered) => {
      if (!isLogin()) claimed.value = 0
      else if (offered?.length && !claimed.value) claimAll(offered).catch((error) => console.log('coupons', error))
    },
  )

  return {
    reductions: computed(() => reductions.data ?? []),
    gifts: computed(() => gifts.data ?? []),
    exchanges: computed(() => exchanges.data ?? []),
    discounts: computed(() => discounts.data ?? []),
    combined: computed(() => combined.data ?? []),
    coupons: computed(() => coupons.data ?? []),
    claimed,
    claim,
    discountOf,
  }
}

const { ActivityProductId, IsNewDeviceActivity } = newDeviceProductConfig
const isNewDevice = (proId: number | undefined): boolean => IsNewDeviceActivity && proId === ActivityProductId

export type Offers = ReturnType<typeof useOffers>
