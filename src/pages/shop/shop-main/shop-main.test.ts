/*
 * Tests how the shop's first page deals with banners, slow or failed answers, logins and classes
 * of products. The banners run against a bare stand-alone screen object, the other tests against
 * the app with test servers. A fault is set before the step that sends the request, because it
 * applies to the next answer of that endpoint. Pages load asynchronously, so `sees` and
 * `eventually` wait, while a bare `expect` looks at the page as it is at that moment.
 */
import { describe, expect, it } from 'vitest'
import { shopOf } from '../../../../server/product/catalogue'
import { eventually, openApp, servers } from '../../../../testing/app'
import { comeBack } from '../../../../testing/wakeAt'
import { limitPromotionEndpoints } from '@/api/limitPromotion'
import { shopMain } from '@/api/shopHome'
import { cartEndpoints } from '@/api/shopCart'
import { events } from '@/common/events'
import { pageStack, pressBack } from '@/platform/navigation'
import type { ScreenHandle } from '@/platform/screenHandle'
import { followBanner } from './bannerLinks'

const route = '/pages/shop/shop-main/shop-main'
/**
 * Read anew at each call, because navigation changes the stack.
 */
const top = () => pageStack().at(-1)

describe('a banner', () => {
  const detail = '/pages/shop/shop-detail/shop-detail'
  const source = '商城首页轮播图'
  // Besides the known types, the rows cover an unknown one, which opens an ordinary product, and
  // an empty or zero id, which opens nothing.
  it.each([
    ['rush', '7', detail, { promotionId: 7, proId: 7, productType: 'rush', source }],
    ['rushList', '', '/pages/shop/shop-rush/shop-rush', undefined],
    ['score', '7', detail, { proId: 7, productType: 'score', source }],
    ['scoreList', '', '/pages/shop/shop-exchange/shop-exchange', undefined],
    ['group', '7', detail, { productType: 'group', groupActivityId: 7, groupFoundId: 0, source }],
    ['groupList', '', '/pages/shop/shop-group-list/shop-group-list', undefined],
    ['combination', '7', '/pages/shop/shop-combine/shop-combine', { colloId: 7 }],
    ['combinationList', '', '/pages/shop/shop-collocation/shop-collocation', undefined],
    ['normal', '7', detail, { proId: 7, source: '商城首页商品列表' }],
    ['of tomorrow', '7', detail, { proId: 7, source: '商城首页商品列表' }],
    ['rush', '', undefined, undefined],
    ['normal', '0', undefined, undefined],
  ])('"%s" with the id "%s" opens %s', (UrlType, APPUrl, page, query) => {
    const opened: unknown[] = []
    // The arguments of each call land in one flat array, so a second call of `open` would lengthen
    // it and fail the test.
    const screen = { open: (...to: unknown[]) => opened.push(...to) } as unknown as ScreenHandle
    followBanner({ ImgPath: '', UrlType, APPUrl }, screen)
    // A list is opened with its route alone, so the `undefined` query is dropped; where no page
    // opens, an empty array is expected.
    expect(opened).toEqual([page, query].filter((part) => part !== undefined))
  })
})

describe('the first page', () => {
  it('shows what the shop has, and a product opens from it', async () => {
    const app = await openApp(route, { as: 'patient' })
    for (const text of ['厂家直销', '满199元减20元', '限时抢购', '测糖必备', '￥68.00', '联系客服'])
      await app.sees(text)
    await app.tap('全麦控糖饼干 10包')
    await eventually(() => expect(top()?.query).toEqual({ proId: '301', source: '商城首页商品列表' }))
  })

  it.each([
    ['the banners', shopMain.GetAdList, '测糖必备'],
    ['the floors', shopMain.indexJson, '厂家直销'],
  ])('keeps the rest when %s fail, and says so', async (_, failing, rest) => {
    // The fault hits one request, so the retry below gets the ordinary answer.
    servers.faults.next(failing, { status: 500 })
    const app = await openApp(route, { as: 'patient' })
    await app.sees(rest)
    await app.sees('加载失败')
    // A failed load must not pass for an empty shop.
    expect(app.text()).not.toContain('暂无商品')
    await app.tap('重试')
    await eventually(() => expect(app.text()).not.toContain('加载失败'))
  })

  it('shows flash sale and products as each of them comes, and moves neither for the other', async () => {
    const rows = () => document.querySelectorAll('.rush-strip li').length
    // Here the floors are slow, so the rows of the sale have to come first; in the second half the
    // sale is the slow one.
    servers.faults.next(shopMain.indexJson, { delayMs: 500 })
    const first = await openApp(route, { as: 'patient' })
    await eventually(() => expect(rows()).toBeGreaterThan(0))
    expect(first.text()).not.toContain('测糖必备')

    servers.faults.next(limitPromotionEndpoints.GetLimitPro, { delayMs: 500 })
    const second = await openApp(route, { as: 'patient' })
    await second.sees('测糖必备')
    // The heading already holds its place while the strip has no rows, so the products need not
    // move when these arrive.
    expect([second.text().includes('限时抢购'), rows()]).toEqual([true, 0])
    await eventually(() => expect(rows()).toBeGreaterThan(0))
  })

  it.each([
    ['there is none', { body: JSON.stringify({ Status: 0, Result: [] }) }],
    ['nobody knows of one', { status: 500 }],
  ])('keeps no empty room for a flash sale once %s', async (_, answer) => {
    // Delay and answer form one fault: the heading stands while the answer is awaited and goes
    // once an empty list or an error has come.
    servers.faults.next(limitPromotionEndpoints.GetLimitPro, { delayMs: 500, ...answer })
    const app = await openApp(route, { as: 'patient' })
    await app.sees('测糖必备')
    expect(app.text()).toContain('限时抢购')
    // The shorter text also matches `暂无抢购商品`, so neither the heading nor the empty notice may
    // remain.
    await eventually(() => expect(app.text()).not.toContain('抢购'))
  })

  it('keeps no room for a flash sale where there was none last time', async () => {
    shopOf(servers.world).flashSales.length = 0
    const first = await openApp(route, { as: 'patient' })
    await first.sees('测糖必备')
    comeBack()
    await eventually(() => expect(first.text()).not.toContain('抢购'))
    // The first opening has found no sale. The second must go by that while its own answer is
    // still held back.
    servers.faults.next(limitPromotionEndpoints.GetLimitPro, { delayMs: 500 })
    const second = await openApp(route, { as: 'patient' })
    await second.sees('测糖必备')
    expect(second.text()).not.toContain('限时抢购')
  })

  it('keeps the place of a flash sale that ends while the user looks on', async () => {
    const app = await openApp(route, { as: 'patient' })
    await app.sees('限时抢购')
    // The sale ends on the server only. The first return keeps the heading with an empty notice,
    // and the next one removes it.
    shopOf(servers.world).flashSales.length = 0
    comeBack()
    await app.sees('限时抢购 查看更多 暂无抢购商品')
    comeBack()
    await eventually(() => expect(app.text()).not.toContain('限时抢购'))
  })

  it('has the flash sale also for whoever comes back from the login before it is there', async () => {
    const app = await openApp(route)
    await app.sees('限时抢购')
    // Set before the login events, since the load that follows them is the one to be delayed.
    servers.faults.next(limitPromotionEndpoints.GetLimitPro, { delayMs: 500 })
    servers.signIn('patient')
    events.emit('LoginSuccess', {})
    events.emit('refreshIndexPage', {})
    comeBack()
    // Without this wait for an empty strip, rows left from the guest's page would satisfy the next
    // check at once.
    await eventually(() => expect(document.querySelectorAll('.rush-strip li')).toHaveLength(0))
    await eventually(() => expect(document.querySelectorAll('.rush-strip li')).not.toHaveLength(0))
  })

  it('counts the cart again when something has come into it, for a guest not at all', async () => {
    // The guest comes first, so that a request of theirs would show in the count of one below.
    await openApp(route)
    events.emit('CartNumChange', {})
    const app = await openApp(route, { as: 'patient' })
    await app.sees('测糖必备')
    await eventually(() => expect(servers.sentTo(cartEndpoints.GetMyCarNum.path)).toHaveLength(1))
    events.emit('CartNumChange', {})
    await eventually(() => expect(servers.sentTo(cartEndpoints.GetMyCarNum.path)).toHaveLength(2))
  })
})

describe('what stands around the first page', () => {
  it('follows when the page loads again', async () => {
    servers.faults.next(shopMain.GetProClass, { status: 500 })
    const app = await openApp(route, { as: 'patient' })
    await app.sees('测糖必备')
    // The first count has to be in before the event, so that the second can be put down to the
    // reload.
    await eventually(() => expect(servers.sentTo(cartEndpoints.GetMyCarNum.path)).toHaveLength(1))
    // The class is missing after the failed request, which makes its later appearance proof of a
    // new load.
    expect(app.text()).not.toContain('足部护理')
    events.emit('ADDRESS_LIST_CHANGE', {})
    await app.sees('足部护理')
    await eventually(() => expect(servers.sentTo(cartEndpoints.GetMyCarNum.path)).toHaveLength(2))
  })

  it('reminds a guest of their coupons once they have logged in', async () => {
    servers.shop.anyone.onGet(shopMain.GetCouponsRemind, () => ({ Num: 2, Title: '您有2张优惠券即将过期' }))
    const app = await openApp(route)
    await app.sees('联系客服')
    // The user changes on the servers before the events, because what these set off must already
    // be asked for as that user.
    servers.signIn('patient')
    events.emit('LoginSuccess', {})
    events.emit('refreshIndexPage', {})
    await app.sees('您有2张优惠券即将过期')
  })
})

it('answers whoever asks for the new-comer gifts, a guest after their login', async () => {
  const app = await openApp(route, { as: 'patient' })
  await app.tap('活动 5')
  await eventually(() => expect(app.toasts).toContain('暂无可领取的新人礼包'))

  const guest = await openApp(route, { withGifts: true })
  await guest.tap('活动 5')
  await eventually(() => expect(top()?.route).toBe('pages/login/login/login'))
  // Nobody taps again after the login: the guest's wish for the gifts has to outlast the trip to
  // the login page.
  servers.signIn('newUser')
  events.emit('LoginSuccess', {})
  pressBack()
  await guest.sees('新人专享券')
})

describe('a class of products', () => {
  it('has a page of its own, and that of the company’s people a list', async () => {
    const app = await openApp(route, { as: 'patient' })
    await app.tap('足部护理')
    await app.sees('糖尿病足护理鞋')
    await app.tap('血糖监测')
    await app.sees('沃岚947血糖试条 68.00起')
    // The classes before show their products in the page; this one opens the search page with its
    // `proType`.
    await app.tap('内购')
    await eventually(() =>
      expect([top()?.route, top()?.query]).toEqual(['pages/shop/shop-search/shop-search', { proType: '99' }]),
    )
    await app.sees('内购价¥54.40起')
  })

  it('is empty only when the shop says so', async () => {
    // This class does have products, so the failure has to offer a retry.
    servers.faults.next(shopMain.GetFloorProList, { status: 500 })
    const app = await openApp(route, { as: 'patient' })
    await app.tap('营养补充')
    await app.tap('重试')
    await app.sees('钙片 100片')
  })
})
