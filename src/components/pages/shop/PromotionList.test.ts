import { expect, it } from 'vitest'
import { pageStack, type PlainUrl } from '@/platform/navigation'
import { eventually, openApp } from '../../../../testing/app'

it.each<[list: PlainUrl, product: string, offer: string, query: object]>([
  [
    '/pages/shop/shop-rush/shop-rush',
    '低GI荞麦面 6包',
    '￥29.90元 立即抢购',
    { productType: 'rush', promotionId: '4202', proId: '4202' },
  ],
  [
    '/pages/shop/shop-group-list/shop-group-list',
    '纯燕麦片 1千克',
    '￥22.8 起 3人团',
    { productType: 'group', groupActivityId: '3101', groupFoundId: '0' },
  ],
  [
    '/pages/shop/shop-exchange/shop-exchange',
    '酒精棉片 50片',
    '300禾点 立即兑换',
    { productType: 'score', proId: '701' },
  ],
  [
    '/pages/shop/shop-discount/shop-discount',
    '全麦控糖饼干 10包',
    '满3件打8.5折 ￥29.9元',
    { productType: 'normal', proId: '301' },
  ],
])('%s leads to "%s" as it is offered there', async (list, product, offer, query) => {
  const app = await openApp(list, { as: 'patient' })
  await app.sees(`${product} ${offer}`)
  await app.tap(product)
  await eventually(() => expect(app.screen()).toBe('pages/shop/shop-detail/shop-detail'))
  expect(pageStack().at(-1)?.query).toEqual(query)
  await app.sees(product)
})
