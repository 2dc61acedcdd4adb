/*
 * Checks which actions an order and its first product line offer in each state. Raw records go
 * through `readOrderDetail` before `orderOffers` and `lineOffers` judge them, so the reading of
 * codes sent as texts is tested together with the rules.
 */
import { expect, it } from 'vitest'
import { readOrderDetail } from './shopOrder'
import { lineOffers, orderOffers } from './shopOrderRules'

/**
 * The defaults describe a paid, ordinary order, and a case's own fields override them. `IsReturn:
 * 0` matters: a missing code is read as -1, and `afterSale` requires exactly 0.
 */
const detail = (order: object, line: object = {}) => {
  const {
    order: [head],
    orderList: [first],
  } = readOrderDetail({
    order: [{ OrderID: 'A1', PayStatus: 1, PayId: 1, OrderType: 0, ...order }],
    orderList: [{ IsReturn: 0, IsComment: 0, ...line }],
  })
  if (!first) throw new Error('no line')
  return { head, first }
}

/**
 * `filter` keeps this order and `toEqual` compares it, so expected lists must follow it. An action
 * missing here goes untested.
 */
const orderActions = ['pay', 'corporateInfo', 'cancel', 'delete', 'parcel', 'group'] as const
const lineActions = ['comment', 'takeDelivery', 'afterSale', 'afterSaleDetail'] as const

// In the last case both `PayStatus` and the absent `Status` become -1, not 0, so neither `pay` nor
// `cancel` is offered.
it.each([
  ['unpaid', { Status: 0, PayStatus: 0 }, ['pay', 'cancel']],
  ['unpaid, codes as texts', { Status: '0', PayStatus: '0', PayId: '0' }, ['pay', 'cancel']],
  ['unpaid, by bank transfer', { Status: 0, PayStatus: 0, PayId: '6' }, ['corporateInfo', 'cancel']],
  ['to be sent', { Status: 1 }, []],
  ['sent', { Status: '2' }, ['parcel']],
  ['received', { Status: 3 }, ['delete', 'parcel']],
  ['not to be paid', { Status: 4, PayStatus: 0 }, []],
  ['closed', { Status: 5, PayStatus: 0 }, ['delete']],
  ['waiting for its group', { Status: 6 }, ['group']],
  ['of which the shop says too little', { PayStatus: null }, []],
] as const)('an order that is %s offers what fits', (_, order, offered) => {
  const { head } = detail(order)
  expect(orderActions.filter((action) => orderOffers(head, action))).toEqual(offered)
})

// `takeDelivery` looks at the line's status alone, so it stays during a return, while `IsReturn` 1
// replaces `afterSale` with `afterSaleDetail`.
it.each([
  ['to be sent', { Status: 1 }, { status: '1' }, ['afterSale']],
  ['sent', { Status: 2 }, { status: 2 }, ['takeDelivery', 'afterSale']],
  ['received', { Status: 3 }, { status: 3 }, ['comment', 'afterSale']],
  ['reviewed', { Status: 3 }, { status: 3, IsComment: '1' }, ['afterSale']],
  ['being returned', { Status: 2 }, { status: 2, IsReturn: 1 }, ['takeDelivery', 'afterSaleDetail']],
  ['bought for points', { Status: 2, OrderType: 4 }, { status: 2 }, ['takeDelivery']],
  ['a membership', { Status: 1, OrderType: 6 }, { status: 1 }, []],
  ['not paid', { Status: 0, PayStatus: 0 }, { status: 0 }, []],
] as const)('a product that is %s offers what fits', (_, order, line, offered) => {
  const { head, first } = detail(order, line)
  expect(lineActions.filter((action) => lineOffers(first, head, action))).toEqual(offered)
})
