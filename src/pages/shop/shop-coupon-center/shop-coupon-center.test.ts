import { expect, it } from 'vitest'
import { productDetailEndpoints } from '@/api/product'
import { events } from '@/common/events'
import { couponsOf, piecesOf } from '../../../../server/shopCoupon/data'
import { eventually, openApp, servers } from '../../../../testing/app'

const claims = () => servers.sentTo(productDetailEndpoints.AddCouponRecord)

it('gives a guest their coupon once they have logged in, and nobody two', async () => {
  const app = await openApp('/pages/shop/shop-main/shop-main')
  await app.tap('领券中心')
  await app.tap('立即领取')
  await eventually(() => expect(app.screen()).toBe('pages/login/login/login'))
  expect(claims()).toEqual([])
  servers.signIn('newUser')
  events.emit('LoginSuccess', {})
  await app.tap('返回')
  await eventually(() => expect(app.toasts).toContain('领取成功'))
  const { id: couponId } = couponsOf(servers.world)[0] ?? {}
  expect(claims()).toEqual([{ couponId }])
  expect(piecesOf(servers.world.users.sample('newUser'))[0]?.coupon.id).toBe(couponId)

  await app.tap('立即领取')
  await eventually(() => expect(app.toasts).toContain('您已经领取过该优惠券'))
})
