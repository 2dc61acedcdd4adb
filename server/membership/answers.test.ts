/*
 * Tests buying a membership from offer to opened membership, through the same endpoints the app
 * uses. A paid offer must change nothing until it is paid, while a free one opens as soon as it is
 * ordered. Both tests compare the end of the membership before and after.
 */
import { expect, it } from 'vitest'
import { checkoutEndpoints } from '@/api/checkout'
import { membershipEndpoints } from '@/api/membership'
import { payEndpoints } from '@/api/shopPay'
import { userInfo } from '@/api/userInfo'
import { getNew, postShop } from '@/common/request'
import { useLocalServers } from '../../testing/localServers'

const servers = useLocalServers()

/**
 * Orders one piece of a product. The address fields stay at 0, as a membership is not delivered.
 */
const order = (proId: number) =>
  postShop(checkoutEndpoints.SubmitOrder, {
    proId,
    buyAmount: 1,
    addressType: 0,
    addressId: 0,
    exchangeType: 1,
    combinaId: 0,
    skuId: '',
    postScript: '',
    property: '',
    couponRecordId: 0,
    payScore: 0,
    platform: 'APP',
    deliverType: 0,
    isExchange: false,
    deliveryTime: '',
    deliveryScopeId: '',
    sellAttrIds: '',
    proCollIds: '',
  })
const endOfMembership = async () => (await getNew(membershipEndpoints.getUserPlusMembership))?.MembershipEnd

it('sells a membership without an address, and opens it once it is paid', async () => {
  servers.signIn('patient')
  const offers = await getNew(membershipEndpoints.getOpenActivity)
  const before = await endOfMembership()
  // Offers keep the order of the table in data.ts, so the first is the yearly one at 199 yuan.
  const [yearly] = offers
  const orderId = await order(yearly?.ProductId ?? 0)
  expect(await postShop(payEndpoints.GetPayOrderInfo, { orderId })).toBe(yearly?.BargainPrice)
  // Submitting the order alone must not extend the membership.
  expect(await endOfMembership()).toBe(before)

  await postShop(payEndpoints.PayOrder, { orderId, isPayAnother: 0, platform: 'APP支付', paytype: 'accountpay' })
  // The 365 days are added to the end that was already running, and the test compares the years.
  expect(Number((await endOfMembership())?.slice(0, 4))).toBe(Number(before?.slice(0, 4)) + 1)
  const {
    order: [head],
  } = await postShop(userInfo.orderDetail, { orderId })
  expect(head).toMatchObject({ OrderType: 6, PayStatus: 1 })
})

it('opens what costs nothing at once, and nothing for who may not buy it', async () => {
  servers.signIn('patient')
  // The hospital's offer, which the sample patient sees only by having a counselor.
  const free = (await getNew(membershipEndpoints.getOpenActivity)).find(({ BargainPrice }) => BargainPrice === 0)
  // Read afresh, so the result does not depend on what the first test bought.
  const before = await endOfMembership()
  await order(free?.ProductId ?? 0)
  expect(await endOfMembership()).not.toBe(before)

  servers.signIn('counselor')
  // The product's id was found as the patient, since the list leaves this offer out for a
  // counselor.
  await expect(order(free?.ProductId ?? 0)).rejects.toMatchObject({ kind: 'refused' })
})
