import { expect, it } from 'vitest'
import { type Collocation, collocationProductEndpoints } from '@/api/collocation'
import { noDiscount } from '@/api/orderLine'
import { pageUrl } from '@/platform/navigation'
import { shopOf } from '../../../../server/product/catalogue'
import { eventually, openApp, servers } from '../../../../testing/app'

const url = pageUrl('/pages/shop/shop-combine/shop-combine', { colloId: 5201 })
const orderPage = 'pages/shop/shop-create-order/shop-create-order'
function offer() {
  const [first] = shopOf(servers.world).combinations
  if (!first) throw new Error('no offer')
  return first
}

it('sells all products together at the price of the offer, whatever one of them costs less alone', async () => {
  const [single] = offer().products
  if (single) single.product.discount = { ...noDiscount, FullNum: 1, Discount: 5 }
  const app = await openApp('/pages/shop/shop-collocation/shop-collocation', { as: 'patient' })
  await app.tap(offer().title)
  await app.sees('组合价:')
  await app.tap('立即购买')
  await eventually(() => expect(app.screen()).toBe(orderPage))
  await app.sees('¥59.90')
  await app.sees('合计： ¥38.90') // with 8 for the freight, less 29 for 禾点
  await app.tap('去结算')
  await eventually(() => expect(app.screen()).toBe('pages/shop/shop-pay/shop-pay'))
  await app.sees('¥38.90')
})

it('sells an offer at ¥0 for its freight alone', async () => {
  offer().price = 0
  const app = await openApp(url, { as: 'patient' })
  await app.sees('合计： ¥0.00')
  await app.tap('立即购买')
  await app.sees('合计： ¥8.00')
  await app.tap('去结算')
  await eventually(() => expect(app.screen()).toBe('pages/shop/shop-pay/shop-pay'))
  await app.sees('¥8.00')
})

it.each([
  ['2027-03-01T10:00:00', '2027-03-05T10:00:00', '您好,该商品在2027年03月01日10时00分后才可以购买'],
  ['2020-03-01T10:00:00', '2020-03-05T10:30:00', '您好,该商品在2020年03月05日10时30分活动已经结束'],
])('says from %s to %s when it can be bought', async (start, end, text) => {
  Object.assign(offer(), { start: new Date(start), end: new Date(end) })
  const app = await openApp(url)
  await app.tap('立即购买')
  await app.sees(text)
  await app.tap('确定')
  expect(app.screen()).toBe('pages/shop/shop-combine/shop-combine')
})

it('sells nothing of which the shop has not said the price', async () => {
  const { title, products } = offer()
  const List = products.map(({ product: { id, price } }) => ({ ProductId: id, Cash: price, Num: 1 }))
  servers.shop.anyone.on(collocationProductEndpoints.GetCollProListByColloId, () => [
    { collModel: { ID: 5201, Title: title }, List } as unknown as Collocation,
  ])
  const app = await openApp(url, { as: 'patient' })
  await app.sees('合计： ¥--')
  const buy = [...document.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === '立即购买')
  expect(buy?.disabled).toBe(true)
})

it('offers nothing for sale before it knows what, and shows an offer that comes late', async () => {
  servers.faults.next(collocationProductEndpoints.GetCollProListByColloId, { offline: true })
  const app = await openApp(url, { as: 'patient' })
  await app.sees('加载失败')
  expect(app.text()).not.toContain('立即购买')
  await app.tap('重试')
  await app.sees('立即购买')
})
