/*
 * Runs the product page inside the whole app against test servers: a test opens the page with a
 * query and an account, taps what a buyer would tap, and then looks at the texts, toasts, page
 * stack or requests that result. The servers' world, their faults and the clock are shared state
 * that the page reads, so a test arranges them before opening the page, or changes them later and
 * then gives the page a cause to look again. Most waiting is done by retrying an expectation; a
 * fixed pause stands where something must not happen.
 */
import { describe, expect, it, vi } from 'vitest'
import { eventually, openApp, servers } from '../../../../testing/app'
import { comeBack } from '../../../../testing/wakeAt'
import { productAdvert } from '../../../../server/home/data'
import { findFlashSale, findGroupActivity, findProduct } from '../../../../server/product/catalogue'
import { joinGroup } from '../../../../server/product/groups'
import { ordersOf } from '../../../../server/shopOrder/data'
import { movePoints, pointsOf } from '../../../../server/shopPoints/data'
import type { SampleAccountName } from '../../../../server/world/sampleAccounts'
import { timeText } from '../../../../server/world/times'
import { groupActivityEndpoints, groupFoundEndpoints } from '@/api/groupActivity'
import { homeEndpoints } from '@/api/home'
import { inviteEndpoints } from '@/api/invite'
import type { OrderLine } from '@/api/orderLine'
import { memberBuyPowerEndpoints, orderCheckEndpoints, productDetailEndpoints } from '@/api/product'
import { cartEndpoints } from '@/api/shopCart'
import { commentEndpoints } from '@/api/shopComment'
import { payEndpoints } from '@/api/shopPay'
import { events } from '@/common/events'
import { afterLogin } from '@/mixin/afterLogin'
import { goBack, openPage, pageStack, pageUrl } from '@/platform/navigation'
import { pause } from '@/platform/pause'

const route = '/pages/shop/shop-detail/shop-detail'
/**
 * Taken from pageUrl for this route, so a query that the route does not accept fails to compile
 * here.
 */
type Query = Parameters<typeof pageUrl<typeof route>>[1]

/**
 * Signs in the sample account before the page opens. Tests about guests call openApp directly,
 * without an account.
 */
const openProduct = (query: Query, as: SampleAccountName = 'patient') => openApp(pageUrl(route, query), { as })
/**
 * Compares the latest toast alone, so earlier ones do no harm, and retries because a toast follows
 * an answer from the servers.
 */
const told = (app: { toasts: string[] }, text: string) => eventually(() => expect(app.toasts.at(-1)).toBe(text))

/** What the order's page was opened with. */
async function ordered() {
  // The way to the order passes through requests, so the query may be read only once the order's
  // page is on top; before that it would be the product's own.
  await eventually(() => expect(pageStack().at(-1)?.route).toBe('pages/shop/shop-create-order/shop-create-order'))
  // The lines travel as JSON within the query. Without them the fallback gives an empty list and
  // an undefined line, so that the caller's expectation fails rather than the parsing.
  const { products = '[]', ...query } = pageStack().at(-1)?.query ?? {}
  return { ...query, line: (JSON.parse(products) as OrderLine[])[0] }
}

/**
 * Takes the last button with exactly this text, since a label can occur more than once in the
 * document. Without such a button the result is undefined, so a missing button passes neither for
 * enabled nor for disabled.
 */
const isOff = (text: string): boolean | undefined =>
  [...document.querySelectorAll('button')].findLast(({ textContent }) => textContent.trim() === text)?.disabled

const socks = { proId: 402 }
const group = { productType: 'group', groupActivityId: 3102 } as const
/**
 * The promotion's number also goes into proId: sale(4202) gives proId 4202 and promotionId 4202.
 */
const sale = (promotionId: number) => ({ productType: 'rush', proId: promotionId, promotionId }) as const

describe('what a product costs and how it can be bought', () => {
  // Each row holds a title, the query, the account and the texts that must appear. They are
  // awaited one after another, in no particular position, and a row does not say what must be
  // absent.
  it.each<[string, Query, SampleAccountName, string[]]>([
    [
      'a member',
      socks,
      'patient',
      ['预估到手：', '¥23.55', '银牌会员', '商城价：', '¥49.00', '加入购物车', '立即购买'],
    ],
    ['somebody without a level', socks, 'newUser', ['¥49.00', '加入购物车']],
    [
      'the company’s own people',
      { ...socks, isInternalBuy: 1 },
      'patient',
      ['内购价', '¥39.20', '原价¥49.00', '立即购买'],
    ],
    ['points', { proId: 702, productType: 'score' }, 'patient', ['500', '禾点', '立即兑换']],
    ['points, also where it is named as an ordinary product', { proId: 702 }, 'patient', ['500', '禾点', '立即兑换']],
    ['too few points', { proId: 703, productType: 'score' }, 'newUser', ['2600', '禾点不足']],
    [
      'what is no longer exchanged for points',
      { ...socks, productType: 'score' },
      'newUser',
      ['¥49.00', '加入购物车', '立即购买'],
    ],
    ['a flash sale that runs', sale(4202), 'patient', ['抢购中', '214人已购买', '¥29.90', '立即抢购']],
    [
      'a flash sale named by the product’s number',
      { productType: 'rush', proId: 4202, promotionId: 0 },
      'patient',
      ['抢购中'],
    ],
    ['a flash sale to come', sale(4205), 'patient', ['秒杀预告', '开抢']],
    ['a flash sale that is over', sale(4206), 'patient', ['抢购已结束!']],
    ['a group buy', group, 'patient', ['拼单价', '¥35.00', '¥49.00', '拼单购买', '1人正在拼单,可直接参与']],
  ])('%s', async (_, query, as, texts) => {
    const app = await openProduct(query, as)
    for (const text of texts) await app.sees(text)
  })

  it('lets people buy as soon as a flash sale runs, and not before', async () => {
    const app = await openProduct(sale(4205))
    await app.sees('秒杀预告')
    // Can be checked without a retry, because the preview text seen just before shows that the
    // page has been drawn.
    expect(isOff('立即抢购')).toBe(true)
    // Moves the date by 21,600,000 ms without firing any timer for the time between. A countdown
    // that merely subtracted its own ticks would still be hours from the start; the page has to
    // compare with the clock.
    vi.setSystemTime(Date.now() + 6 * 3_600_000) // the phone has slept
    await app.sees('抢购中')
    await eventually(() => expect(isOff('立即抢购')).toBe(false))
  })
})

// The last column is a function so that the pieces are looked up in the world when the test runs,
// not when the table is built.
it.each<[string, Query, string, () => { price: number }[]]>([
  ['a product', { proId: 502 }, '立即购买', () => [findProduct(servers.world, 502)!]],
  ['a flash sale', sale(4202), '立即抢购', () => [...findFlashSale(servers.world, 4202)!.prices.values()]],
  ['a group buy', group, '¥0.00拼单购买', () => [...findGroupActivity(servers.world, 3102)!.prices.values()]],
])('%s at ¥0 is sold, and its order leads at once to its result', async (_, query, button, pieces) => {
  // Every price of the sale or group goes to 0 before the page opens, so whichever variant is
  // preselected costs nothing.
  for (const piece of pieces()) piece.price = 0
  const app = await openProduct(query)
  await app.sees('¥0.00')
  await app.tap(button)
  await app.tap('确认')
  await app.sees('合计： ¥0.00')
  await app.tap('去结算')
  await eventually(() => expect(app.screen()).toBe('pages/shop/shop-pay-success/shop-pay-success'))
  // The order counts as paid although no payment step was tapped between 去结算 and the result page.
  expect(ordersOf(servers.world.users.sample('patient'))[0]).toMatchObject({ total: 0, isPaid: true })
})

describe('the choice of a variant', () => {
  it('says what it costs, and sells nothing that is not made', async () => {
    const app = await openProduct(socks, 'newUser')
    await app.tap('已选')
    await app.sees('库存:550')
    // The page starts with 浅灰 35-39码. Changing only the colour keeps the size, and 浅蓝 35-39码 is
    // not made, so there is no price and nothing to buy until 40-44码 completes a pair that exists.
    await app.tap('浅蓝')
    await app.sees('¥--')
    expect([isOff('加入购物车'), isOff('立即购买')]).toEqual([true, true])
    await app.tap('40-44码')
    await app.sees('¥49.00')
    expect([isOff('加入购物车'), isOff('立即购买')]).toEqual([false, false])
  })

  it('sells nothing whose price in 禾点 nobody knows', async () => {
    // With neither points nor money as a price, the sheet must show dashes and lock its button; a
    // 0 taken literally would give the product away.
    Object.assign(findProduct(servers.world, 701) ?? {}, { points: 0, price: 0 })
    const app = await openProduct({ proId: 701, productType: 'score' })
    await app.tap('立即兑换')
    await app.sees('-- 禾点')
    expect(isOff('确认')).toBe(true)
  })

  it('speaks of 禾点 only where they are the price', async () => {
    // The socks now carry a number of points but are still opened as an ordinary product, so the
    // sheet has to go by the way of buying and not by the mere presence of points.
    Object.assign(findProduct(servers.world, 402) ?? {}, { points: 500 })
    const app = await openProduct(socks, 'newUser')
    await app.tap('已选')
    await app.sees('¥49.00')
    expect(app.text()).not.toContain('禾点')
  })

  it('says why it cannot be had, and that all are gone only then', async () => {
    const variants = findProduct(servers.world, 402)?.variants ?? []
    // Empties the variant that is preselected, while 40-44码 remains in stock. The shortage
    // therefore belongs to one choice and must vanish with the next.
    Object.assign(variants[0] ?? {}, { stock: 0 })
    const app = await openProduct(socks, 'newUser')
    await app.tap('加入购物车')
    await app.sees('库存不足 确认')
    await app.tap('40-44码')
    await eventually(() => expect(app.text()).not.toContain('库存不足'))
    await app.tap('关闭')
    for (const variant of variants) variant.stock = 0
    // The stock was changed behind the page's back. The event of a new order makes it fetch the
    // product again; without that it would go on offering what it had loaded.
    events.emit('OrderCreateSuccessToPay', { productType: 'normal' })
    await app.tap('加入购物车')
    await app.sees('已抢完')
  })

  it.each<[string, Query, string[]]>([
    ['each that is looked at', socks, ['浅灰 35-39码 ', '浅蓝 35-39码 ']],
    ['none of a group', group, []],
  ])('is counted by the shop: %s', async (_, query, names) => {
    const app = await openProduct(query, 'newUser')
    // Waits until the page is drawn far down. For the group the expected list is empty, and
    // comparing it at once would succeed before the page had had time to send anything.
    await app.sees('商品评价(')
    if (names.length) {
      await app.tap('已选')
      await app.tap('浅蓝')
    }
    const counted = () => servers.sentTo(productDetailEndpoints.ProClickCount.path)
    await eventually(() => expect(counted()).toEqual(names.map((sellAttrName) => ({ pid: 402, sellAttrName }))))
  })

  it('goes to the order with its price, its values and where it comes from', async () => {
    const app = await openProduct({ ...socks, source: '搜索', ReportID: '9' })
    await app.tap('立即购买')
    await app.tap('40-44码')
    await app.tap('加1')
    await app.tap('确认')
    const { line, ...query } = await ordered()
    // An exact comparison: the source and the report's number are handed on unchanged, and no
    // further parameter may slip into the order's query.
    expect(query).toEqual({ type: 'detail', productType: 'normal', source: '搜索', ReportID: '9' })
    // CurrentCash is the price of one piece, not of both: 49.00 × 0.95 = 46.55 for this member,
    // with the count of 2 kept apart in BuyNum.
    expect(line).toMatchObject({
      ProId: 402,
      CurrentCash: '46.55',
      BuyNum: 2,
      SKUInfo: '浅灰 40-44码 ',
      GradeName: '银牌会员',
      IsLimitDiscount: 0,
    })
    // Looks the variant up by the id in the order and rebuilds its value ids, joined by semicolons
    // in the variant's own order. Name, variant id and value ids must all point to the same piece.
    const variant = findProduct(servers.world, 402)?.variants.find(({ id }) => id === line?.SKUInfoId)
    expect(variant?.values.map(({ id }) => id).join(';')).toBe(line?.SellAttrIds)
  })

  it('buys a product of a group buy alone, with variants and a price of its own', async () => {
    const app = await openProduct(group)
    await app.tap('¥49.00立即购买')
    await app.sees('银牌会员价')
    await app.tap('确认')
    // Buying alone changes everything that belonged to the group: the type becomes normal, the
    // product's number 402 replaces the activity's, and the member price of 46.55 applies instead
    // of 35.00.
    expect(await ordered()).toMatchObject({ productType: 'normal', line: { ProId: 402, CurrentCash: '46.55' } })
  })

  it('shows the groups as they are when the buyer comes back, and keeps none that is full', async () => {
    const app = await openProduct(group)
    await app.tap('去拼单')
    await app.sees('**的拼单')
    await app.tap('关闭')
    await app.tap('查看全部')
    // While the list covers the product page, another user takes the last place in the group
    // chosen before, and the buyer starts one of their own. The page learns of both only on its
    // return, and must then drop the remembered group.
    joinGroup(servers.world.users.sample('newUser'), 3102, 31021)
    joinGroup(servers.world.users.sample('patient'), 3102, 0)
    await goBack()
    await app.sees('去邀请')
    await app.tap('¥35.00拼单购买')
    await app.sees('发起新的拼单')
    expect(app.text()).not.toContain('**的拼单')
  })

  describe('a group that waits', () => {
    // The end is counted from the clock at the moment of the call, so a test that moves the clock
    // does so afterwards. With 0 the group names no end at all.
    function openGroup(endsInMs: number) {
      const EndDate = endsInMs ? timeText(new Date(Date.now() + endsInMs)) : ''
      const FollowPhoto = JSON.stringify([{ UserId: 9, Photo: '', Name: '孙**' }])
      const waiting = { GroupFoundId: 31021, UserId: 9, RemainNum: 1, LoginUserId: 1, EndDate, FollowPhoto }
      servers.shop.anyone.on(groupActivityEndpoints.GetGroupFoundList, () => [waiting])
      return openProduct(group)
    }

    // Columns after the title: when the group ends, the status that the shop reports on tapping,
    // what the buyer is told, and whether the group remains in view. An end of -60_000 lies a
    // minute back; 600_000 lies ten minutes ahead.
    it.each([
      ['can be joined, though it does not say until when', 0, 1, '参与孙**的拼单', true],
      ['had run out of time before, and says so', -60_000, 1, '拼单已过期', true],
      ['is full, and goes', 600_000, 2, '拼单已完成', false],
    ])('%s', async (_, endsInMs, GroupActivityStatus, says, stays) => {
      servers.shop.anyone.on(groupFoundEndpoints.GetGroupFoundComplete, () => [{ GroupActivityStatus }])
      const app = await openGroup(endsInMs)
      await app.tap('去拼单')
      // Some of the messages are toasts and others stand on the page, so both are searched as one
      // text.
      await eventually(() => expect([...app.toasts, app.text()].join()).toContain(says))
      expect(app.text().includes('孙**')).toBe(stays)
    })

    it('goes when it runs out of time', async () => {
      const app = await openGroup(60_000)
      await app.sees('孙**')
      // Jumps 120 seconds ahead, past an end that was 60 seconds away. The servers still list the
      // group, so its disappearance has to come from the page's own look at the clock.
      vi.setSystemTime(Date.now() + 120_000)
      await eventually(() => expect(app.text()).not.toContain('孙**'))
    })
  })

  it('joins the chosen group, unless the buyer wants one of their own after all', async () => {
    const app = await openProduct(group)
    await app.tap('去拼单')
    await app.sees('**的拼单')
    // Gives up the chosen group within the open sheet. Tapping 去拼单 again after closing must choose
    // it anew, which the id 31021 in the order proves.
    await app.tap('发起新的拼单')
    expect(app.text()).not.toContain('**的拼单')
    await app.tap('关闭')
    await app.tap('去拼单')
    await app.tap('确认')
    expect(await ordered()).toMatchObject({
      productType: 'group',
      line: { ProId: 402, CurrentCash: '35.00', groupActivityId: 3102, groupFoundId: 31021 },
    })
  })
})

describe('a guest', () => {
  async function logIn(app: { screen(): string | undefined }, as: SampleAccountName) {
    await eventually(() => expect(app.screen()).toBe('pages/login/login/login'))
    // The servers must know the user before the events go out, because the pages answer these
    // events with requests that are meant to be made in the user's name. The login page closes
    // last, as what was interrupted goes on only then.
    servers.signIn(as)
    events.emit('LoginSuccess', {})
    events.emit('refreshIndexPage', {})
    await goBack()
  }

  it('goes on after the login with what they have chosen', async () => {
    const app = await openApp(pageUrl(route, group))
    await app.tap('¥35.00拼单购买')
    await app.tap('40-44码')
    await app.tap('加1')
    await app.tap('确认')
    await logIn(app, 'patient')
    expect(await ordered()).toMatchObject({ productType: 'group', line: { SKUInfo: '浅灰 40-44码 ', BuyNum: 2 } })
  })

  it('orders nothing in place of what they have chosen when the shop shows a user another product', async () => {
    // Makes the shop replace the socks by product 301 for whoever is logged in. The variant chosen
    // as a guest does not exist there, so the purchase must stop and ask for a new choice.
    servers.shop.onGet(orderCheckEndpoints.IsJumpProduct, () => 301)
    const app = await openApp(pageUrl(route, socks))
    await app.tap('已选')
    await app.tap('立即购买')
    await logIn(app, 'patient')
    await told(app, '商品有变化，请重新选择')
    await app.sees('全麦控糖饼干')
    expect(app.screen()).toBe('pages/shop/shop-detail/shop-detail')
  })

  it('is counted in the invite activity once they have logged in', async () => {
    const app = await openApp(pageUrl(route, socks))
    await app.sees('商品评价(')
    // Signs in without visiting the login page: the event by itself must lead to the count, and to
    // exactly one request.
    servers.signIn('patient')
    events.emit('refreshIndexPage', {})
    await eventually(() => expect(servers.sentTo(inviteEndpoints.InsertInviteLaunch)).toHaveLength(1))
  })

  it('gets the coupon that they have tapped with all others, and is not refused it for that', async () => {
    const app = await openApp(pageUrl(route, { proId: 74 }))
    await app.tap('领券')
    await app.tap('立即领取')
    await logIn(app, 'newUser')
    await app.sees('恭喜！已帮您成功领取')
    await pause(400) // what waits for a login goes on once its page has closed
    // The login has already brought this coupon along with the others. Asking for it once more
    // would show up as a request and its refusal as a toast, so both lists must be empty.
    expect([app.toasts, servers.sentTo(productDetailEndpoints.AddCouponRecord)]).toEqual([[], []])
  })
})

describe('the cart', () => {
  it('takes the chosen variant and counts it', async () => {
    const app = await openProduct(socks, 'newUser')
    await app.tap('加入购物车')
    await app.tap('加1')
    await app.tap('确认')
    await told(app, '已加入购物车')
    // The count starts at 1, so one tap on 加1 gives 2. The id 402_000 belongs to the variant that
    // is chosen from the start.
    expect(servers.sentTo(cartEndpoints.AddCart.path)).toMatchObject([
      { pid: 402, buyNum: 2, proAttrId: 402_000, proAttr: '浅灰 35-39码 ' },
    ])
  })

  it('is looked at first after a lost answer, so that nothing comes into it twice unasked', async () => {
    const app = await openProduct(socks, 'newUser')
    // The server carries out the addition but its answer never arrives, so the page sees a failure
    // while the cart already holds one piece.
    servers.faults.next(cartEndpoints.AddCart, { answerLost: true })
    await app.tap('加入购物车')
    await app.tap('确认')
    await eventually(() => expect(app.toasts).toHaveLength(1))
    await app.tap('确认')
    await app.sees('购物车里现在有该商品1件，还要再加1件吗？')
    await app.tap('不用了')
    await eventually(() => expect(app.text()).not.toContain('选择规格'))
    // The second 确认 only read the cart and asked. Since the buyer declined, the first request
    // remains the only addition.
    expect(servers.sentTo(cartEndpoints.AddCart.path)).toHaveLength(1)
  })

  it('is also looked at when something else has come into it meanwhile', async () => {
    const app = await openProduct(socks, 'newUser')
    servers.faults.next(cartEndpoints.AddCart, { answerLost: true })
    await app.tap('加入购物车')
    await app.tap('确认')
    await eventually(() => expect(app.toasts).toHaveLength(1))
    // The doubt belongs to 35-39码 alone. Another size goes into the cart without a question, and
    // its success must not wipe out the doubt about the first.
    await app.tap('40-44码')
    await app.tap('确认')
    await told(app, '已加入购物车')
    await app.tap('加入购物车')
    await app.tap('35-39码')
    await app.tap('确认')
    // Names 1 piece although the cart now holds two: the other size has a line of its own and is
    // not added in.
    await app.sees('购物车里现在有该商品1件，还要再加1件吗？')
  })
})

it('tells why somebody may not buy', async () => {
  const app = await openProduct({ proId: 111 }, 'newUser')
  await app.tap('领券购买')
  await app.tap('确认')
  await told(app, '该商品需在医生指导下使用，请先绑定医生')
  // The refusal comes from the shop, asked exactly once on 确认, and not from a check within the
  // page.
  expect(servers.sentTo(memberBuyPowerEndpoints.MemberBuyPower.path)).toEqual([{ pid: 111 }])
})

it.each<[Query, string, string]>([
  [{ proId: 702, productType: 'score' }, '立即兑换', '禾点不足'],
  [socks, '预估到手： ¥23.55', '预估到手： ¥46.55'],
])('knows of 禾点 that an order has spent: %j', async (query, before, after) => {
  const app = await openProduct(query)
  await app.sees(before)
  const patient = servers.world.users.sample('patient')
  // Moves the difference, so that exactly 10 points are left whatever the balance was: from 3000
  // it would be 10 - 3000 = -2990. That is too few for the 500 of product 702, and takes ¥23.00
  // off the help that points gave with the socks.
  movePoints(patient, '兑换商品', 10 - pointsOf(patient))
  events.emit('OrderCreateSuccessToPay', { productType: 'score' })
  await app.sees(after)
})

it('names the present price to whoever comes back, and counts them once', async () => {
  const app = await openProduct({ proId: 502 }, 'newUser')
  await app.sees('商品评价(')
  const counted = () => servers.sentTo(productDetailEndpoints.ProClickCount).length
  await eventually(() => expect(counted()).toBe(1))
  findProduct(servers.world, 502)!.price = 199
  comeBack()
  await app.sees('¥199.00')
  // Coming back loads the product again for its price, but the same visit must not be counted as a
  // second look.
  expect(counted()).toBe(1)
})

it('knows of 禾点 that were earned while the user was away', async () => {
  const app = await openProduct({ proId: 703, productType: 'score' }, 'newUser')
  await app.sees('禾点不足')
  // The product costs 2600 points, so 3000 more are enough whatever the balance was. No event
  // announces them; the return to the app is the page's sole cause to ask.
  movePoints(servers.world.users.sample('newUser'), '签到', 3000)
  comeBack()
  await app.sees('立即兑换')
})

it('orders nothing for whoever has closed the sheet meanwhile, though they have opened it again', async () => {
  const app = await openProduct(socks)
  // The check of whether the user may buy is still under way when the sheet closes. Its answer
  // comes after 800 ms, within the pause of 1000, and finds another sheet open, which it must not
  // mistake for its own.
  servers.faults.next(memberBuyPowerEndpoints.MemberBuyPower, { delayMs: 800 })
  await app.tap('立即购买')
  await app.tap('确认')
  await app.tap('关闭')
  await app.tap('加入购物车')
  await pause(1000)
  expect(app.screen()).toBe('pages/shop/shop-detail/shop-detail')
  await app.sees('选择规格')
})

it('asks again for points that could not be read', async () => {
  // Only the next request fails. The purchase has to fetch the balance again instead of treating
  // it as zero and refusing.
  servers.faults.next(payEndpoints.GetUserAllScore, { status: 500 })
  const app = await openProduct({ proId: 702, productType: 'score' })
  await app.tap('立即兑换')
  await app.tap('确认')
  expect(await ordered()).toMatchObject({ productType: 'score', line: { ScoreCost: 500 } })
})

it.each([
  ['offers', productDetailEndpoints.GetCouponProduct, socks, '领券 满99减10', '查看全部'],
  ['groups to join', groupActivityEndpoints.GetGroupFoundList, group, '1人正在拼单', '查看全部'],
  ['reviews', commentEndpoints.GetComment, socks, /商品评价\(\d+\)/, '沃岚商城自营'],
])('draws what stands below the %s once they are there', async (_, late, query, text, below) => {
  servers.faults.next(late, { delayMs: 500 })
  const app = await openProduct(query)
  await app.sees(below)
  // Deliberately not awaited: at the moment when the lower part is first seen, the late part above
  // it must already be there. If the lower part were drawn early, the text would still be missing
  // here.
  expect(app.text()).toMatch(text)
})

it('offers a cheaper flash sale of the same product', async () => {
  servers.shop.anyone.onGet(productDetailEndpoints.IsPromotion, () => ({
    isRushIng: 1,
    promotionId: 4201,
    Cash: 9.9,
  }))
  const app = await openProduct({ proId: 74 })
  await app.sees('该商品正在进行秒杀活动,是否前去秒杀?')
  await app.tap('去秒杀')
  await app.sees('抢购中')
  // Numbers come back as strings once they have passed through a page's address. The promotion's
  // number fills both ids.
  expect(pageStack().at(-1)?.query).toEqual({ proId: '4201', promotionId: '4201', productType: 'rush' })
})

describe('the campaign for test strips', () => {
  // The fixed offset keeps the days of the campaign the same in whatever time zone the test runs.
  const on = (day: string) => vi.setSystemTime(new Date(`${day}+08:00`))

  it('counts the days until it begins', async () => {
    on('2022-07-03T12:00:00')
    const app = await openProduct({ proId: 74 }, 'newUser')
    await app.sees('距离活动开始还剩')
    // From noon on 3 July, 2 days and 12 hours lead to midnight before 6 July. The clock runs on
    // while the page loads, so 11:59:59 is as right as 12:00:00.
    expect(app.text()).toMatch(/2天 1[12]:\d\d:\d\d/)
  })
  it('leads to its flash sale', async () => {
    on('2022-07-10T12:00:00')
    const app = await openProduct({ proId: 75 }, 'newUser')
    await app.tap('周年庆')
    await eventually(() =>
      expect(pageStack().at(-1)?.query).toEqual({ promotionId: '239', proId: '239', productType: 'rush' }),
    )
  })
})

describe('what cannot be shown', () => {
  // A group buy needs its activity's number; a product number alone does not identify one.
  it.each<Query>([{}, { proId: 0 }, { productType: 'group', proId: 402 }])('is not asked for: %j', async (query) => {
    const app = await openApp('/pages/shop/shop-search/shop-search')
    // Not awaited, because the test follows the message on the screen and not the outcome of the
    // navigation.
    void openPage(route, query)
    await app.sees('没有找到要打开的内容')
    expect(servers.sentTo(productDetailEndpoints.GetProDetail)).toEqual([])
  })
  it('offers a retry when the shop does not answer', async () => {
    servers.faults.next(productDetailEndpoints.GetProDetail, { status: 500 })
    const app = await openProduct(socks)
    await app.tap('重试')
    await app.sees('无痕护足袜 3双')
  })
  it('says what the shop says of a product that is gone', async () => {
    const app = await openProduct({ proId: 999 })
    await app.sees('商品已下架')
  })
  it('leads whom a sale is not for back to the shop', async () => {
    const app = await openProduct(sale(4207))
    await app.sees('不能购买该商品')
    await app.tap('确定')
    await eventually(() => expect(app.screen()).toBe('pages/shop/shop-main/shop-main'))
  })
  it('shows the successor of a product, but to a guest and from an order the one that was asked for', async () => {
    const app = await openProduct({ proId: 105 })
    await app.sees('血糖仪套装 沃岚947联网款')
    // Coming from an order, the buyer wants to see what they bought, so product 105 is not swapped
    // for its successor and its own state is told.
    const fromOrder = await openProduct({ proId: 105, fromPage: 'orderDetail' })
    await fromOrder.sees('商品已下架')
  })
})

describe('the advert for products', () => {
  const advert = () => document.querySelector('.advert-picture')
  /** A test's browser loads no picture by itself. */
  async function loadPicture(): Promise<void> {
    // Failing inside the callback makes the wait go on until the picture's element exists, and
    // gives a readable reason if it never does.
    const picture = await eventually(() => document.querySelector('.advert-awaited') ?? expect.fail('no picture'))
    picture.dispatchEvent(new Event('load'))
    await pause(50)
  }

  it('comes once a day', async () => {
    const app = await openProduct(socks, 'newUser')
    await loadPicture()
    expect(advert()).toBeTruthy()
    await app.tap('关闭')
    await openPage(route, { proId: 502 })
    // The second request proves that the new page has asked too. Only then does the missing
    // picture mean that the advert was held back, and not that the page was slow.
    await eventually(() => expect(servers.sentTo(homeEndpoints.GetDialog)).toHaveLength(2))
    await pause(50)
    expect(document.querySelector('.advert-awaited')).toBeNull()
  })

  it('does not cover the sheet for buying, but comes with the next product', async () => {
    const app = await openProduct(socks, 'newUser')
    await app.tap('领券购买') // the button is called so once the coupons are known
    await app.sees('选择规格')
    await loadPicture()
    // The picture has loaded, yet the open sheet keeps it away. Being held back does not use up
    // the day's turn, as the next product shows.
    expect(advert()).toBeNull()
    await app.tap('关闭')
    await openPage(route, { proId: 502 })
    await loadPicture()
    expect(advert()).toBeTruthy()
  })

  it('does not cover the sheet of a guest who comes back from the login', async () => {
    // Answers with the advert every time, so that its absence at the end cannot be due to its
    // having been shown already.
    servers.main.anyone.on(homeEndpoints.GetDialog, () => productAdvert)
    const app = await openApp(pageUrl(route, group))
    await app.tap('¥35.00拼单购买')
    await app.tap('确认')
    await eventually(() => expect(app.screen()).toBe('pages/login/login/login'))
    await loadPicture()
    servers.signIn('patient')
    // Waits for those that act on the login before the page closes, so the interrupted purchase
    // continues with the user known.
    await afterLogin('LoginSuccess')
    await goBack()
    await ordered()
    await goBack()
    await pause(50)
    expect(advert()).toBeNull()
  })

  it('waits for the answer to a question that has come by itself', async () => {
    const sale = { isRushIng: 1, promotionId: 4201, Cash: 9.9 }
    servers.shop.anyone.onGet(productDetailEndpoints.IsPromotion, () => sale)
    servers.main.anyone.on(homeEndpoints.GetDialog, () => productAdvert)
    const app = await openProduct({ proId: 74 })
    await app.sees('该商品正在进行秒杀活动,是否前去秒杀?')
    await loadPicture()
    expect(advert()).toBeNull()
    // Answering ends the turn that the question held on the screen, and the advert that was loaded
    // meanwhile may follow.
    await app.tap('取消')
    await eventually(() => expect(advert()).toBeTruthy())
  })
})
