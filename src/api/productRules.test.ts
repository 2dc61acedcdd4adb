import { describe, expect, it } from 'vitest'
import type { ProductSku, SkuRecord, SkuValue } from './product'
import { priceText } from './priceUtil'
import {
  allowedCount,
  choose,
  chooseAgain,
  earnedPoints,
  isSoldOut,
  orderLine,
  type Piece,
  pieceOf,
  unitPrice,
  type Ware,
} from './productRules'

const value = (type: number, id: number, text: string): SkuValue => ({
  ID: id,
  SellAttrTypeId: type,
  SellAttrValue: text,
  SellAttrValueId: id,
})
const record = (ids: string, given: Partial<SkuRecord> = {}): SkuRecord => ({
  ID: 7,
  SellAttrIds: ids,
  SalePrice: '49.00',
  InternalPrice: '39.20',
  MultipleAgePrice: '45',
  GroupPrice: '35',
  Num: 10,
  MaxSaleCount: 0,
  GiveIntegral: 15,
  ...given,
})
/** Socks in two colours and two sizes; large blue ones are not made. */
const sku: ProductSku = {
  SellAttrType: [
    { ID: 1, Name: '颜色' },
    { ID: 2, Name: '尺码' },
  ],
  SellAttr: [value(2, 21, '35-39码'), value(2, 22, '40-44码'), value(1, 11, '浅灰'), value(1, 12, '浅蓝')],
  ProSkuInfo: [record('11;21'), record('11;22', { MaxSaleCount: 2 }), record('12;21', { SalePrice: '' })],
}
const ware = (given: Partial<Ware> = {}): Ware => ({
  kind: 'normal',
  id: 402,
  price: '45',
  stock: 5,
  most: 0,
  points: 0,
  earned: 20,
  isInternal: false,
  sku: { SellAttrType: [], SellAttr: [], ProSkuInfo: [] },
  QuotaDown: 1,
  IsMultiple: 0,
  MultipleNum: 0,
  MultipleAgePrice: '41.4',
  IsIntegral: 1,
  IsDeliveryTime: 0,
  Deliverytime: '',
  IsPickUpGoods: 0,
  ...given,
})
const many = { IsMultiple: 1, MultipleNum: 3 }
const silver = { DiscountPrice: '42.75', Discount: 9.5, IntegralMultiple: 1.2, GradeName: '银卡会员' }

describe('variants', () => {
  const [grey, small] = chooseAgain(sku) as [SkuValue, SkuValue]
  const blue = sku.SellAttr[3] as SkuValue
  const large = sku.SellAttr[1] as SkuValue

  it('begin with the first value of each attribute, in the order of the attributes', () => {
    expect(pieceOf(ware({ sku }), [grey, small])).toMatchObject({ id: 7, valueIds: '11;21', text: '浅灰 35-39码 ' })
    expect(choose([grey, small], blue)).toEqual([blue, small])
  })
  it('stay chosen when the shop sends them again, as long as there are such values', () => {
    expect(chooseAgain(sku, [blue, large])).toEqual([blue, large])
    expect(chooseAgain({ ...sku, SellAttr: [grey, small] }, [blue, large])).toEqual([grey, small])
  })
  it('have their own limit in a flash sale, and not that of the one chosen before', () => {
    const rush = ware({ kind: 'rush', sku, most: 5 })
    expect([pieceOf(rush, [grey, large])?.most, pieceOf(rush, [grey, small])?.most]).toEqual([2, 5])
  })
  it('are sold neither when they are not made nor when nobody knows their price', () => {
    const notMade = pieceOf(ware({ sku }), [blue, large])
    const noPrice = pieceOf(ware({ sku }), [blue, small])
    expect([unitPrice(ware(), notMade, 1), unitPrice(ware(), noPrice, 1)]).toEqual([undefined, undefined])
    expect(priceText(undefined)).toBe('¥--')
    const about = { title: '袜', picture: '', productId: undefined, discount: undefined }
    expect(orderLine(ware({ sku }), noPrice, 1, about)).toBeUndefined()
  })
})

it.each([
  ['a flash sale, of which another variant is left', 'rush', [0, 5], true],
  ['an ordinary product, of which another variant is left', 'normal', [0, 5], false],
  ['an ordinary product without any', 'normal', [0, 0], true],
] as const)('%s', (_, kind, [first, second], isGone) => {
  const ProSkuInfo = [record('11;21', { Num: first }), record('11;22', { Num: second })]
  const bought = ware({ kind, sku: { ...sku, ProSkuInfo } })
  expect(isSoldOut(bought, pieceOf(bought, chooseAgain(sku)))).toBe(isGone)
})

describe('the price of one piece', () => {
  it.each([
    ['the ordinary one', {}, 1, undefined, 45],
    ['below the pieces that make it cheaper', many, 2, undefined, 45],
    ['from these pieces on', many, 3, undefined, 41.4],
    ['a member’s own, whatever it would be for many', many, 3, silver, 42.75],
    ['a level without a price of its own', many, 3, { ...silver, Discount: 0 }, 41.4],
    ['in a group, whoever buys', { kind: 'group' }, 1, silver, 45],
    ['in a flash sale, whoever buys', { kind: 'rush' }, 1, silver, 45],
    ['a flash sale for pairs, one piece', { kind: 'rush', id: 428 }, 1, undefined, 45],
    ['a flash sale for pairs, two pieces', { kind: 'rush', id: 428 }, 2, undefined, 134.5],
    ['the same product id outside of the flash sale', { id: 428 }, 2, undefined, 45],
    ['inside the company many cost as much as one', { ...many, isInternal: true }, 3, undefined, 45],
    ['in a group, too', { ...many, kind: 'group' }, 3, undefined, 45],
    ['nobody says how many make it cheaper', { IsMultiple: 1 }, 3, undefined, 45],
    ['a price of 0 for many is none', { ...many, MultipleAgePrice: '0.00' }, 3, undefined, 45],
    ['0', { price: '.00' }, 1, undefined, 0],
    ['unknown', { price: '' }, 1, undefined, undefined],
    ['given for 禾点 alone', { kind: 'score', points: 300, price: 0 }, 1, undefined, 0],
    ['given for 禾点, without their number', { kind: 'score' }, 1, undefined, undefined],
    ['given for 禾点', { kind: 'score', points: 300 }, 1, undefined, 45],
  ] as const)('%s', (_, given, count, member, price) => {
    const bought = ware(given)
    expect(unitPrice(bought, pieceOf(bought, []), count, member)).toBe(price)
  })
  it.each([
    [428, '163', 124.5],
    [430, '164', 134.5],
    [448, '163', 129],
    [454, '', 139],
  ])('flash sale %s for pairs, variant "%s"', (id, valueIds, price) => {
    const piece = { ...(pieceOf(ware(), []) as Piece), valueIds }
    expect(unitPrice(ware({ kind: 'rush', id }), piece, 2)).toBe(price)
  })
})

it.each([
  [5, 1, 2, 2],
  [5, 1, 0, 5],
  [1, 3, 0, 3],
])('of %s wanted pieces with at least %s and at most %s one may have %s', (wanted, QuotaDown, most, allowed) => {
  expect(allowedCount(wanted, ware({ QuotaDown }), { ...(pieceOf(ware(), []) as Piece), most })).toBe(allowed)
})

it.each([
  [15, 1.5, 22],
  [100, 1.15, 115],
  [29, 1, 29],
])('%s points times %s are %s', (points, multiple, earned) => {
  expect(earnedPoints(points, multiple)).toBe(earned)
})

it('writes a line that the order’s page can read, with the group that is joined', () => {
  const group = ware({ kind: 'group', sku })
  const about = { title: '护足袜', picture: 'socks.png', productId: undefined, discount: undefined }
  expect(
    orderLine(group, pieceOf(group, chooseAgain(sku)), 2, { ...about, groupActivityId: 3102, groupFoundId: 0 }),
  ).toMatchObject({
    ProId: 402,
    CurrentCash: '35.00',
    BuyNum: 2,
    SKUInfoId: 7,
    SellAttrIds: '11;21',
    IsLimitDiscount: 0,
    FullNumDiscountInfo: { ID: 0, FullNum: 0 },
    groupActivityId: 3102,
    groupFoundId: 0,
  })
})
