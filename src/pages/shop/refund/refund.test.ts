import { expect, it, vi } from 'vitest'
import { orderStatus } from '@/api/shopOrder'
import { orderReturnedEndpoints, returnExpressEndpoints } from '@/api/shopReturn'
import { userInfo } from '@/api/userInfo'
import { saveTemporaryFile } from '@/platform/files'
import { pageUrl } from '@/platform/navigation'
import { chooseImages } from '@/platform/pictures'
import { ordersOf } from '../../../../server/shopOrder/data'
import { accept, afterSalesOf } from '../../../../server/shopReturn/data'
import { eventually, openApp, servers } from '../../../../testing/app'

vi.mock('@/platform/pictures', async (original) => ({ ...(await original<object>()), chooseImages: vi.fn() }))

const buyer = () => servers.world.users.sample('patient')
const filed = () => servers.sentTo(orderReturnedEndpoints.AddReturned)

function orderIn(status: number, number = 0) {
  const order = ordersOf(buyer()).filter((other) => other.status === status)[number]
  if (!order) throw new Error('no such order')
  return order
}

/** From the order's own page to the form, past the reason, which comes up by itself. */
async function openForm(status: number) {
  const order = orderIn(status)
  const app = await openApp(pageUrl('/pages/shop/order/detail', { orderid: order.id }), { as: 'patient' })
  await app.tap('申请售后')
  await app.tap('我要退款(无需退货)')
  await app.tap('确认')
  await app.sees('可修改')
  return { ...app, order }
}

it('asks for the money of the chosen count, whichever answer comes last, and files it once', async () => {
  const { order, ...app } = await openForm(orderStatus.received) // three pieces of 19.9
  await app.sees('最多¥59.70')
  servers.faults.next(orderReturnedEndpoints.GetRefundCoinV2, { delayMs: 400 })
  await app.tap('减1')
  await app.tap('减1')
  await app.tap('提交申请')
  await app.tap('确定')
  await app.sees('申请成功,请等待商家处理')
  expect(filed()).toMatchObject([{ numVisible: 1, refundAmount: '19.9', returnTypeVisible: 1, orderReturnType: 0 }])
  await app.tap('确定')
  await eventually(() => expect(app.screen()).toBe('pages/shop/order/detail'))
  await app.sees('查看退货详情')
  expect(afterSalesOf(buyer())[0]).toMatchObject({ order, refund: 19.9 })
})

it('takes no more than the shop pays back, and nothing below zero', async () => {
  const app = await openForm(orderStatus.toShip)
  const field = () => document.querySelector<HTMLInputElement>('[placeholder=请输入退款金额]')
  const leave = async (typed: string) => {
    await app.type('请输入退款金额', typed)
    field()?.dispatchEvent(new Event('blur'))
  }
  const most = field()?.value ?? ''
  await leave('12,5')
  await eventually(() => expect(field()?.value).toBe('12.50'))
  await leave('9999')
  await eventually(() => expect(app.toasts).toContain('不能超过退还最大金额'))
  expect(Number(field()?.value)).toBe(Number(most))
  await leave('-3')
  await app.tap('提交申请')
  await app.tap('确定')
  await eventually(() => expect(app.toasts.at(-1)).toMatch(/^请输入0~/))
  expect(filed()).toEqual([])
})

it('finds a request whose answer got lost instead of filing it again', async () => {
  const app = await openForm(orderStatus.received)
  servers.faults.next(orderReturnedEndpoints.AddReturned, { answerLost: true })
  await app.tap('提交申请')
  await app.tap('确定')
  await eventually(() => expect(app.toasts).toHaveLength(1))
  await app.tap('提交申请')
  await app.tap('确定')
  await app.sees('申请成功,请等待商家处理')
  expect(filed()).toHaveLength(1)
})

it('tells two variants of one product apart, whose requests the shop keeps under that product', async () => {
  const order = orderIn(orderStatus.received)
  const [small] = order.lines
  const [sample] = afterSalesOf(buyer())
  if (!small || !sample) throw new Error('no line')
  Object.assign(small, { property: '小号', isReturned: true })
  const large = { ...small, id: small.id + 5, property: '大号', isReturned: false }
  order.lines.push(large)
  afterSalesOf(buyer()).unshift({ ...sample, order, line: small, type: 0, count: small.count, state: 'asked' })

  const app = await openForm(orderStatus.received)
  servers.faults.next(orderReturnedEndpoints.AddReturned, { offline: true })
  await app.tap('提交申请')
  await app.tap('确定')
  await eventually(() => expect(app.toasts).toHaveLength(1))
  await app.tap('提交申请')
  await app.tap('确定')
  await app.sees('申请成功,请等待商家处理')
  expect(afterSalesOf(buyer())[0]).toMatchObject({ line: { property: '大号' } })

  await app.tap('确定')
  await app.tap('查看退货详情')
  await app.sees('退款类型')
  expect(app.text()).toContain('小号')
})

it('sends the pictures that have arrived, and waits for one that has not', async () => {
  vi.mocked(chooseImages).mockImplementation(async () => [
    await saveTemporaryFile(new Blob([Uint8Array.of(0xff, 0xd8, 0xff, 1)], { type: 'image/jpeg' }), 'proof.jpg'),
  ])
  const app = await openForm(orderStatus.received)
  for (const count of [1, 2]) {
    await app.tap('添加图片')
    await eventually(() => expect(servers.sentTo(orderReturnedEndpoints.AddReturnedPic)).toHaveLength(count))
  }
  servers.faults.next(orderReturnedEndpoints.AddReturnedPic, { offline: true })
  await app.tap('添加图片')
  await app.sees('上传失败')
  await app.tap('提交申请')
  await app.tap('确定')
  await eventually(() => expect(app.toasts).toContain('图片上传失败，请重新上传'))
  await app.tap('删除图片3')
  await app.tap('删除图片1')
  await app.tap('提交申请')
  await app.tap('确定')
  await app.sees('申请成功,请等待商家处理')
  expect(afterSalesOf(buyer())[0]?.pictures).toMatch(/^[^,]+2\.jpg$/)
})

it('says what is wrong with the number of pieces once its field is left, and asks no price for it', async () => {
  const app = await openForm(orderStatus.received)
  await app.type('退款数量', '5')
  expect(app.text()).not.toMatch(/加载中|不能超出购买数量/)
  document.querySelector('[aria-label=退款数量] input')?.dispatchEvent(new Event('blur'))
  await app.sees('不能超出购买数量')
  await app.type('退款数量', '2')
  await app.sees('最多¥39.80')
  expect(app.text()).not.toContain('不能超出购买数量')
})

it('asks for all pieces where an earlier request does not say how many', async () => {
  const order = orderIn(orderStatus.received)
  const [line] = order.lines
  const [request] = afterSalesOf(buyer())
  if (!line || !request) throw new Error('no line')
  Object.assign(request, { order, line, state: 'refused', count: undefined })
  const query = { type: 0, orderId: order.id, orderlistId: line.id } as const
  const app = await openApp(pageUrl('/pages/shop/refund/refund', query), { as: 'patient' })
  await app.sees('最多¥59.70')
})

it.each([
  ['a group that is not complete', orderStatus.groupOpen, orderStatus.toShip, false],
  ['an order of which the rest is on its way', orderStatus.shipped, orderStatus.toShip, false],
  ['an order of which the rest waits', orderStatus.toShip, orderStatus.shipped, true],
])('offers a return for a product of %s if it has been sent', async (_, status, lineStatus, isOffered) => {
  const order = orderIn(status)
  const [line] = order.lines
  if (!line) throw new Error('no line')
  order.lines = [Object.assign(line, { status: lineStatus })]
  const app = await openApp(pageUrl('/pages/shop/order/detail', { orderid: order.id }), { as: 'patient' })
  await app.tap('申请售后')
  await app.sees('我要退款(无需退货)')
  expect(app.text().includes('我要换货')).toBe(isOffered)
})

it('offers money alone for what has not been sent, also on the way from an earlier request', async () => {
  const order = orderIn(orderStatus.toShip)
  const [line] = order.lines
  if (!line) throw new Error('no line')
  line.isReturned = true
  const [request] = afterSalesOf(buyer())
  if (request) Object.assign(request, { order, line, state: 'refused' })
  const app = await openApp('/pages/shop/order/refund', { as: 'patient' })
  await app.tap(order.id)
  await app.tap('再次申请')
  await app.sees('我要退款(无需退货)')
  expect(app.text()).not.toContain('我要换货')
})

it('tells the shop how the goods come back, after which the request follows them', async () => {
  const [request] = afterSalesOf(buyer())
  if (!request) throw new Error('no request')
  delete request.parcel
  accept(request)
  const query = { orderid: request.order.id, pId: request.line.productId }
  const app = await openApp(pageUrl('/pages/shop/order/refundDetail', query), { as: 'patient' })
  await app.tap('填写运单号')
  await app.tap('复制收货地址')
  await eventually(() => expect(app.toasts).toContain('复制成功'))
  await app.tap('确认')
  await eventually(() => expect(app.toasts).toContain('请选择快递公司'))
  await app.tap('快递公司')
  await app.tap('中通快递')
  await app.tap('确认')
  await app.tap('确认')
  await eventually(() => expect(app.toasts).toContain('请填写快递单号'))
  await app.type('填写快递单号', 'ZT778')
  servers.faults.next(returnExpressEndpoints.ORSendGoods, { code: 500, tips: '运单号不正确' })
  await app.tap('确认')
  await eventually(() => expect(app.toasts).toContain('运单号不正确'))
  await app.tap('确认')
  await app.sees('中通快递；单号：ZT778')

  await app.tap('中通快递；单号：ZT778')
  await app.sees('暂无快递信息')
  await app.sees('ZT778')
  expect(servers.sentTo(userInfo.orderProductExpressDetails)).toEqual([{ orderId: request.order.id }])
})
