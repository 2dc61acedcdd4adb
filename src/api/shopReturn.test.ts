import { expect, it } from 'vitest'
import { orderReturnedEndpoints, readAfterSales, requestFor, returnStepOf } from './shopReturn'

const parcel = { ExpressCompanyName: '中通快递', TransferNo: 'ZT1' }

it.each([
  ['money alone', { OrderReturnType: 0, OrderStatus: 4, Status: 1 }, undefined],
  ['a return that the shop has accepted', { OrderReturnType: '1', OrderStatus: '4', Status: '1' }, 'send'],
  ['an exchange that the shop has accepted', { OrderReturnType: 2, OrderStatus: 4, Status: 1 }, 'send'],
  ['a return under way', { OrderReturnType: 1, OrderStatus: 4, Status: 1, ...parcel }, 'follow'],
  ['a return that nobody has looked at', { OrderReturnType: 1, OrderStatus: 4, Status: 0, ...parcel }, undefined],
  ['a return in another state', { OrderReturnType: 1, OrderStatus: 3, Status: 1 }, undefined],
  ['a request of which the shop says too little', {}, undefined],
])('what is to be sent back for %s', (_, record, step) => {
  expect(readAfterSales([record]).map(returnStepOf)).toEqual([step])
})

it.each([
  [[5, 6], 6, 1],
  [[5, 6], undefined, 0],
  [[undefined], 6, 0],
  [[5], 6, undefined],
])('of requests for the lines %j, the one for line %s is number %s', (lines, line, place) => {
  const requests = readAfterSales(lines.map((OrderlistId) => ({ OrderlistId })))
  expect(requestFor(requests, line)).toBe(place === undefined ? undefined : requests[place])
})

it('takes a refund without an amount for no answer, not for ¥0.00', () => {
  const { read } = orderReturnedEndpoints.GetRefundCoinV2
  expect(() => read?.({ RefundFreight: '8.00' })).toThrow()
  expect(read?.({ RefundAccount: 0 })).toMatchObject({ RefundAccount: 0 })
})
