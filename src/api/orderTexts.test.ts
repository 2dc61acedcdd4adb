/*
 * Checks the texts shown for an order: shipping day, parcel news and bill. The last two pass raw
 * records through `readOrders` or `readOrderDetail` first, so a status given as the text "1" must
 * match the numeric one.
 */
import { expect, it } from 'vitest'
import { billOf, parcelNews, shippingDay } from './orderTexts'
import { readOrderDetail, readOrders } from './shopOrder'

it.each([
  ['', ''],
  ['1900-01-01T00:00:00', ''],
  ['1900/1/1 0:00:00', ''],
  ['2024-05-02T00:00:00', '2024-05-02'],
])('an order to be sent at "%s" is sent on "%s"', (DeliveryTime, day) => {
  expect(shippingDay({ DeliveryTime })).toBe(day)
})

// Carrier news wins and is split at `[$]`; without it, only a paid order still to be shipped gets
// the fixed text.
it.each([
  ['the carrier has news', { Status: 2, PayStatus: 1, ExpressData: '派件中[$]正在派送' }, ['派件中', '正在派送']],
  ['it waits in the store', { Status: '1', PayStatus: 1 }, ['等待发货', '仓库处理中，准备出库']],
  ['it is not paid', { Status: 1, PayStatus: 0 }, undefined],
  ['nothing is known of it', { Status: 2, PayStatus: 1, ExpressData: '' }, undefined],
])('what a list says of a parcel when %s', (_, order, news) => {
  const [item] = readOrders([order])
  const told = item && parcelNews(item)
  expect(told && [told.state, told.text]).toEqual(news)
})

const bill = (order: object) =>
  billOf(readOrderDetail({ order: [{ ProductTotalAmount: 100, TotalCoin: 90, ...order }] }).order[0], '优惠').map(
    ({ title, amount }) => `${title} ${amount}`,
  )

// The coupon of 130 is capped at the product total of 100; a deduction of zero gets no row.
it.each([
  ['nothing off', {}, []],
  ['a reduction and points', { OrderDiscount: '20', IntegralDiscount: 1.5 }, ['优惠 -¥20.00', '禾点抵扣: -¥1.50']],
  ['a coupon worth more than the products', { DiscountAmount: 130 }, ['优惠金额 -¥100.00']],
  ['points as its price', { OrderType: '4', TotalScore: 2500 }, ['兑换禾点 2500 禾点']],
])('the bill of an order with %s', (_, order, rows) => {
  // Filtering these rows out leaves the case's own; the second check proves that they were there.
  const always = ['商品总价: ¥100.00', '运费: ¥0.00', '实付金额(含运费): ¥90.00']
  expect(bill(order).filter((row) => !always.includes(row))).toEqual(rows)
  expect(bill(order)).toEqual(expect.arrayContaining(always))
})
