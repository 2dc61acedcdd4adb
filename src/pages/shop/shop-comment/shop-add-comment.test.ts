import { expect, it } from 'vitest'
import { orderStatus } from '@/api/shopOrder'
import { commentEndpoints } from '@/api/shopComment'
import { pageUrl } from '@/platform/navigation'
import { ordersOf } from '../../../../server/shopOrder/data'
import { eventually, openApp, servers } from '../../../../testing/app'

async function openReview() {
  const order = ordersOf(servers.world.users.sample('patient')).find(({ status }) => status === orderStatus.received)
  const line = order?.lines[0]
  if (!order || !line) throw new Error('nothing to review')
  const productInfo = { ProductID: line.productId, Title: line.title, ProSmatwoImg: '', CurrentCoin: 1, Num: 1 }
  const url = pageUrl('/pages/shop/shop-comment/shop-add-comment', { orderID: order.id, productInfo })
  return { app: await openApp(url, { as: 'patient' }), url, order, line }
}
const sent = () => servers.sentTo(commentEndpoints.AddComment)

it('sends five stars unless the buyer gives others, and no second review after a lost answer', async () => {
  const { app, order, line } = await openReview()
  await app.tap('发表评价')
  await eventually(() => expect(app.toasts).toContain('请填写评价内容'))
  await app.type('请输入评价内容,最多500字', '好用')
  servers.faults.next(commentEndpoints.AddComment, { answerLost: true })
  await app.tap('发表评价')
  await eventually(() => expect(app.toasts).toHaveLength(2))
  await app.tap('发表评价')
  await eventually(() => expect(app.toasts).toContain('评价成功'))
  expect(sent()).toEqual([{ orderId: order.id, pid: line.productId, content: '好用', score: 5, img: '' }])
})

it('takes the review of one variant for no review of another', async () => {
  const { url, order, line } = await openReview()
  order.lines.push({ ...line, id: line.id + 5, isCommented: true })
  const app = await openApp(url, { as: 'patient' })
  await app.type('请输入评价内容,最多500字', '好用')
  servers.faults.next(commentEndpoints.AddComment, { offline: true })
  await app.tap('发表评价')
  await eventually(() => expect(app.toasts).toHaveLength(1))
  await app.tap('发表评价')
  await eventually(() => expect(app.toasts).toContain('评价成功'))
  expect(line.isCommented).toBe(true)
})

it('says why the shop refuses a review, and keeps what was written', async () => {
  const { url, ...first } = await openReview()
  await first.app.type('请输入评价内容,最多500字', '一般')
  servers.faults.next(commentEndpoints.AddComment, { code: 500, tips: '评价包含敏感词' })
  await first.app.tap('发表评价')
  await eventually(() => expect(first.app.toasts).toContain('评价包含敏感词'))
  const again = await openApp(url, { as: 'patient' })
  await again.sees('已恢复上次未保存的内容')
  await again.tap('发表评价')
  await eventually(() => expect(again.toasts).toContain('评价成功'))
  expect(sent().at(-1)).toMatchObject({ content: '一般' })
})
