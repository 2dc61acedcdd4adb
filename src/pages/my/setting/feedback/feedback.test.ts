/*
 * Checks that feedback is trimmed before it is sent, that blank text is refused without a request,
 * and that a draft survives a failed sending and a new start of the app.
 */
import { expect, it } from 'vitest'
import { feedbackOf } from '../../../../../server/feedback/answers'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { FeedbackInfo } from '@/api/feedback'

const route = '/pages/my/setting/feedback/feedback'

it('sends what was typed, and keeps it until then', async () => {
  const app = await openApp(route, { as: 'patient' })
  await app.type('请输入您的投诉或反馈', '  \n ')
  await app.tap('提交')
  expect([app.toasts, servers.sentTo(FeedbackInfo)]).toEqual([['请输入内容'], []])

  await app.type('请输入您的投诉或反馈', ' 曲线很清楚 ')
  servers.faults.next(FeedbackInfo, { offline: true })
  await app.tap('提交')
  await app.sees('网络连接不稳定，请检查您的网络设置')
  await app.tap('返回')

  // Opening the app anew shows that the draft was stored and not just held by the old screen.
  const again = await openApp(route, { as: 'patient' })
  await eventually(() => expect(document.querySelector('textarea')?.value).toBe('曲线很清楚'))
  await again.tap('提交')
  await again.sees('提交成功')
  const { id, phone } = servers.world.users.sample('patient')
  // The stored text has lost the spaces typed around it.
  expect(feedbackOf(servers.world)).toMatchObject([{ yhbh: String(id), fklx: phone, fkxx: '曲线很清楚', status: 2 }])
})
