import { expect, it } from 'vitest'
import { pageUrl } from '@/platform/navigation'
import { ordersOf } from '../../../../server/shopOrder/data'
import { eventually, openApp, servers } from '../../../../testing/app'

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

it('tells that the shop has replaced a product', async () => {
  const app = await openResult({ isChangeOrderProduct: true, changeOrderProductMsg: '赠品已换成采血针' })
  await app.sees('赠品已换成采血针')
})
