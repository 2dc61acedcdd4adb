/*
 * Checks prices, stock limits and order discounts against one world whose clock stands still. The
 * tests share that world, so pieces taken in one test stay taken in the next. Prices come from
 * offerOf alone, which changes no stock, while takeStock and giveBack move the counts that the
 * stock tests read.
 */
import { describe, expect, it } from 'vitest'
import { World } from '../world/world'
import { findFlashSale, findProduct, offerOf, type Purchase, takeStock, giveBack } from './catalogue'
import { fullReductionOf, limitDiscountOf, singleDiscountOf } from './discounts'

const world = new World({ now: () => new Date('2024-03-05T10:00:00+08:00') })
const patient = world.users.sample('patient') // a silver member
const newcomer = world.users.sample('newUser')
const buying = (purchase: Partial<Purchase>): Purchase => ({ kind: 'normal', id: 302, skuId: 0, count: 1, ...purchase })
/**
 * Returns an empty string when nothing is thrown, so a purchase that wrongly passes fails the
 * comparison with the expected text.
 */
const refusal = (act: () => unknown): string => {
  try {
    act()
    return ''
  } catch (refused) {
    return (refused as Error).message
  }
}

describe('what a piece costs', () => {
  // The silver level multiplies the single price: 45 * 9.5 / 10 = 42.75. It replaces the price for
  // several pieces even where that is lower (41.4), and the internal price is returned before any
  // level is looked up.
  it.each([
    ['everybody pays the price', undefined, {}, 45],
    ['two pieces are cheaper', undefined, { count: 2 }, 41.4],
    ['a member has a price of their own', patient, {}, 42.75],
    ['a member keeps it also where two pieces would be cheaper', patient, { count: 2 }, 42.75],
    ['the company’s own people', patient, { isInternal: true }, 36],
    ['a variant has its own price', undefined, { id: 74, skuId: 74_001 }, 128],
    ['a flash sale', patient, { kind: 'rush', id: 4202 }, 29.9],
    ['a flash sale with a price for pairs: one', patient, { kind: 'rush', id: 428, skuId: 76_000 }, 139],
    ['a flash sale with a price for pairs: two', patient, { kind: 'rush', id: 428, skuId: 76_000, count: 2 }, 124.5],
    ['a group buy', patient, { kind: 'group', id: 3101 }, 22.8],
  ] as const)('%s', (_, user, purchase, yuan) => {
    expect(offerOf(world, user, buying(purchase)).unitPrice).toBe(yuan)
  })

  it.each([
    ['a variant must be chosen', { id: 74 }, '请选择商品规格'],
    ['a combination that is not made', { id: 402, skuId: 402_004 }, '请选择商品规格'],
    ['an unknown product', { id: 1 }, '商品已下架'],
    ['a sale that has not begun', { kind: 'rush', id: 4205, skuId: 201_000 }, '秒杀还没有开始'],
    ['a sale that is over', { kind: 'rush', id: 4206 }, '秒杀已经结束'],
  ] as const)('refuses: %s', (_, purchase, text) => {
    expect(refusal(() => offerOf(world, patient, buying(purchase)))).toBe(text)
  })
})

describe('stock and limits', () => {
  const strips = { kind: 'rush', id: 4201, skuId: 74_000 } as const
  // Reads the stock afresh at each call, since a number kept from before would not follow the
  // sale.
  const stock = () => findFlashSale(world, 4201)?.prices.get(74_000)?.stock

  it('counts all orders of a buyer against the limit of a flash sale, until they are given back', () => {
    expect(stock()).toBe(120)
    takeStock(patient, [buying(strips)])
    takeStock(patient, [buying(strips)])
    expect(stock()).toBe(118)
    // Two pieces are already counted for this buyer, so one more makes 3 and passes the limit of
    // 2. Giving one back lowers that count as well as raising the stock to 119.
    expect(refusal(() => takeStock(patient, [buying(strips)]))).toBe('超出单笔限定数量范围')
    giveBack(patient, [buying(strips)])
    takeStock(patient, [buying(strips)])
    expect(stock()).toBe(118)
  })

  it('takes all lines of an order or none, and judges them together', () => {
    const cakes = findProduct(world, 104)?.variants[0]
    const one = buying({ id: 104, skuId: 104_000, count: 1 })
    const before = cakes?.stock
    // The first line passes, but stock moves only after every line has been judged, so the second
    // line's refusal leaves the cakes untouched.
    expect(refusal(() => takeStock(newcomer, [one, buying({ id: 308 })]))).toBe('库存不足')
    expect(refusal(() => takeStock(newcomer, [one, one, one]))).toBe('超出单笔限定数量范围')
    expect(cakes?.stock).toBe(before)
  })

  it('sells what needs a doctor only to patients who have one', () => {
    expect(refusal(() => takeStock(newcomer, [buying({ id: 111 })]))).toContain('请先绑定医生')
    // Has no expectation of its own: a refusal would throw and fail the test.
    takeStock(patient, [buying({ id: 111 })])
  })
})

describe('discounts of an order', () => {
  const line = (id: number, unitPrice: number, count: number) => {
    const product = findProduct(world, id)
    if (!product) throw new Error(`There is no product ${id}`)
    return { product, unitPrice, count }
  }
  // Three pieces come to 99.7, and 15 % of that is 14.955, which toFixed(2) gives as 14.95.
  it.each([
    ['below the pieces', [line(301, 39.9, 2)], 0],
    ['over several lines', [line(301, 39.9, 2), line(305, 19.9, 1)], 14.95],
    ['others do not count', [line(301, 39.9, 2), line(302, 45, 5)], 0],
  ])('three pieces at 85 %%: %s', (_, lines, saved) => {
    expect(limitDiscountOf(lines)?.DiscountPrice).toBe(saved)
  })
  it('takes half off every second piece of a line', () => {
    // Only full pairs count: three pieces hold one pair and save 29.5, four save 59.
    expect([1, 2, 3, 4].map((count) => singleDiscountOf([line(503, 59, count)])?.DiscountPrice)).toEqual([
      0, 29.5, 29.5, 59,
    ])
  })
  // Below the first step, Balance holds what is missing to it: 199 - 178.5 = 20.5. Once a step is
  // reached, the gap to the following one moves to BalanceNext.
  it.each([
    [178.5, { AmountSatisfied: 199, DiscountValue: 20, Balance: 20.5, BalanceNext: 0 }],
    [199, { AmountSatisfied: 199, DiscountValue: 20, Balance: 0, AmountSatisfiedNext: 399, BalanceNext: 200 }],
    [500, { AmountSatisfied: 399, DiscountValue: 50, Balance: 0, BalanceNext: 0 }],
  ])('a total of %s yuan', (total, reduction) => {
    expect(fullReductionOf(total)).toMatchObject(reduction)
  })
})
