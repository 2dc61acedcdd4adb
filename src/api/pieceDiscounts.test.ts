import { expect, it } from 'vitest'
import { noDiscount, type OrderLine } from './orderLine'
import { classifyProducts, getInfoArr, piecePrice, piecesToNextDiscount } from './pieceDiscounts'

const line = (ProId: number, BuyNum: number, given: Partial<OrderLine> = {}): OrderLine => ({
  ProId,
  BuyNum,
  ProTitle: `商品${ProId}`,
  ProImg: '',
  CurrentCash: '20.00',
  SKUInfo: '',
  SKUInfoId: 0,
  ...given,
})
const everyPiece = (FullNum: number, Discount = 5) => ({
  FullNumDiscountInfo: { ...noDiscount, FullNum, Discount, PromoteType: 3 },
})

it('shows each piece of a product with cheaper single pieces, counted within its line', () => {
  const lines = [line(7, 5, everyPiece(2)), line(8, 1), line(7, 2, everyPiece(2)), line(9, 2, everyPiece(3))]
  const { numFullDiscountSingleProducts, normalProducts, numFullDiscountProducts } = classifyProducts(lines)
  expect(numFullDiscountSingleProducts.map((group) => group.map((piece) => Number(piece.isSingleDiscount)))).toEqual([
    [0, 1, 0, 1, 0, 0, 1],
  ])
  expect([normalProducts.map(({ ProId }) => ProId), numFullDiscountProducts]).toEqual([[8, 9], []])
})

it('leaves no line out, whatever the shop says of its discount', () => {
  const lines = [
    line(1, 1, { IsLimitDiscount: 1, FullNumDiscountInfo: { ...noDiscount, FullNum: 3, PromoteType: 1 } }),
    line(2, 1, { IsLimitDiscount: 0 }),
    line(3, 1, { IsLimitDiscount: 2 }),
    line(4, 2, everyPiece(0)),
    line(5, 1),
  ]
  const { numFullDiscountProducts, normalProducts } = classifyProducts(lines)
  expect([numFullDiscountProducts, normalProducts].map((group) => group.map(({ ProId }) => ProId))).toEqual([
    [1],
    [2, 3, 4, 5],
  ])
})

it.each([
  [7, 3, 2],
  [2, 3, 1],
  [4, 2, 0],
  [3, 0, 0],
])('%i pieces miss with every %ith cheaper: %i', (count, fullNum, missing) => {
  expect(piecesToNextDiscount(line(1, count, everyPiece(fullNum)))).toBe(missing)
})

it('shows the cheaper piece at its own price to members alone', () => {
  const [group = []] = classifyProducts([
    line(7, 3, { ...everyPiece(2), GradeDiscount: 9 }),
  ]).numFullDiscountSingleProducts
  expect(group.map(piecePrice)).toEqual(['20.00', '10.00', '20.00'])
  expect(group.map((piece) => piecePrice({ ...piece, GradeDiscount: 0 }))).toEqual(['20.00', '20.00', '20.00'])
  expect(piecePrice({ ...line(1, 1, everyPiece(1, 9.25)), GradeDiscount: 1, isSingleDiscount: true })).toBe('18.60')
})

it('reads the names of gifts without their numbers', () => {
  expect([getInfoArr('1,酒精棉片|2,采血针'), getInfoArr(''), getInfoArr()]).toEqual([['酒精棉片', '采血针'], [], []])
})
