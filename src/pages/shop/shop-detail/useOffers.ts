import { computed } from 'vue'
import type { FullNumDiscount } from '@/api/orderLine'
import { productDetailEndpoints as endpoints } from '@/api/product'
import { newDeviceProductConfig } from '@/api/shopCampaigns'
import type { ShopCoupon } from '@/api/shopCoupon'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { getShop, postShop } from '@/common/request'
import { getAccount, isLogin } from '@/common/storage'
import * as toast from '@/common/toast'
import { useLoaded } from '@/mixin/useLoaded'
import type { ShownProduct } from './productKinds'

/** Nobody is told of a failure: the page goes on without the offer. */
const quiet = { quiet: true }

/** What makes an ordinary product cheaper or richer. Products that are sold in another way have no such offers. */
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
  /** How many coupons the user has got by opening the page. */
  const claimed = useLoaded(claimAll, {
    of: () => (coupons.data?.length && isLogin() ? getAccount() : undefined),
  })

  /** The order line carries the discount, so buying waits until it is known. */
  async function discountOf(id: number): Promise<FullNumDiscount | undefined> {
    if (isNewDevice(id)) return undefined
    if (discounts.data && id === proId()) return discounts.data[0]
    const [first] = await getShop(endpoints.GetFullNumDiscount, { proId: id }).catch(() => [])
    return first
  }

  async function claimAll(): Promise<number> {
    const couponIds = (coupons.data ?? []).map(({ ID }) => ID).join()
    const ids = await postShop(endpoints.AddCouponRecordNum, { couponIds }, quiet)
    const { length } = ids.split(',').filter(Boolean)
    if (length) events.emit('COUPON_CHANGE', {})
    return length
  }

  async function claim({ ID: couponId }: ShopCoupon): Promise<void> {
    await loading.show('正在领取', postShop(endpoints.AddCouponRecord, { couponId }))
    toast.show('领取成功')
    events.emit('COUPON_CHANGE', {})
    void coupons.reload()
  }

  return {
    reductions: computed(() => reductions.data ?? []),
    gifts: computed(() => gifts.data ?? []),
    exchanges: computed(() => exchanges.data ?? []),
    discounts: computed(() => discounts.data ?? []),
    combined: computed(() => combined.data ?? []),
    coupons: computed(() => coupons.data ?? []),
    claimed: computed(() => claimed.data ?? 0),
    areAwaited: () =>
      [reductions, gifts, exchanges, discounts, combined, coupons].some(({ status }) => status === 'loading'),
    claim,
    discountOf,
  }
}

const { ActivityProductId, IsNewDeviceActivity } = newDeviceProductConfig
const isNewDevice = (proId: number | undefined): boolean => IsNewDeviceActivity && proId === ActivityProductId

export type Offers = ReturnType<typeof useOffers>
