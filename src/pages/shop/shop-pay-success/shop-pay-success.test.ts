import { expect, it } from 'vitest'
import { orderStatus } from '@/api/shopOrder'
import { userInfo } from '@/api/userInfo'
import { pageUrl } from '@/platform/navigation'
import { topScreen } from '@/platform/screens'
import { ordersOf } from '../../../../server/shopOrder/data'
import { eventually, openApp, servers } from '../../../../testing/app'
import { comeBack } from '../../../../testing/wakeAt'

const route = '/pages/shop/shop-pay-success/shop-pay-success'
type Query = Partial<Parameters<typeof pageUrl<typeof route>>[1]>

async function openResult(query: Query) {
  const paid = ordersOf(servers.world.users.sample('patient')).find(({ isPaid }) => isPaid)
  return openApp(pageUrl(route, { orderid: paid?.id ?? '', totalCash: 118, productType: 'normal', ...query }), {
    as: 'patient',
  })
}

it.each<[string, Query, string]>([
  ['查看订单', {}, 'pages/shop/order/order'],
  ['继续购买', {}, 'pages/index/index/index'],
  ['查看拼单信息', { productType: 'group', groupFoundId: 7 }, 'pages/shop/order/detail'],
  ['查看订单', { action: 'quorvel-plus' }, 'pages/quorvel-plus/quorvel-plus'],
])('leads by "%s" of %o to %s', async (button, query, target) => {
  const app = await openResult(query)
  await app.sees('订单支付成功')
  await app.tap(button)
  await eventually(() => expect(app.screen()).toBe(target))
})

it('shows a group buy where it stands: among those that wait for members, then among those to be sent', async () => {
  const group = ordersOf(servers.world.users.sample('patient')).find(({ status }) => status === orderStatus.groupOpen)
  const isListedIn = async (orderType: string) => {
    await app.tap('查看订单')
    await eventually(() => expect(topScreen()).toMatchObject({ route: 'pages/shop/order/order', query: { orderType } }))
  }
  let app = await openResult({ productType: 'group', orderid: group?.id })
  await app.sees('支付方式:')
  await isListedIn('6')
  app = await openResult({ productType: 'group', orderid: group?.id })
  await app.sees('支付方式:')
  comeBack(() => group && Object.assign(group, { status: orderStatus.toShip }))
  await eventually(() => expect(servers.sentTo(userInfo.orderDetail)).toHaveLength(3))
  await isListedIn('1')
})

it('tells that the shop has replaced a product', async () => {
  const app = await openResult({ isChangeOrderProduct: true, changeOrderProductMsg: '赠品已换成采血针' })
  await app.sees('赠品已换成采血针')
})
