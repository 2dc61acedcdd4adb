/*
 * Drives the question form in the running app against simulated servers, and checks that a
 * question is created and paid for once even if the server's answer is lost. Each scenario sets
 * one fault for the next createQuestion request, then looks at the toasts, the requests sent or
 * the patient's points.
 */
import { expect, it } from 'vitest'
import { pointsOf } from '../../../../../server/shopPoints/data'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { questionEndpoints } from '@/api/question'

const open = () => openApp('/pages/community/question/question-add/question-add', { as: 'patient' })

it('asks once and pays once, though the answer was lost and the form was closed meanwhile', async () => {
  const first = await open()
  // Two spaces count as empty, because the form trims the title before it checks it.
  await first.type('请输入您的问题', '  ')
  await first.tap('发布问题')
  await eventually(() => expect(first.toasts).toEqual(['请输入您的问题']))

  const patient = servers.world.users.sample('patient')
  const before = pointsOf(patient)
  await first.type('请输入您的问题', '睡前要加餐吗？')
  await first.tap('15')
  servers.faults.next(questionEndpoints.createQuestion, { answerLost: true })
  await first.tap('发布问题')
  await eventually(() => expect(first.toasts).toHaveLength(2))

  // The new form looks back for the earlier question as it is set up, without a tap on 发布问题.
  const again = await open()
  await eventually(() => expect(again.toasts).toEqual(['上次填写的内容已保存']))
  expect(servers.sentTo(questionEndpoints.createQuestion)).toEqual([
    { title: '睡前要加餐吗？', content: '', score: 15, imgs: [] },
  ])
  expect(pointsOf(patient)).toBe(before - 15)
})

it('pays no second reward for a question that was corrected after a lost answer', async () => {
  const app = await open()
  const patient = servers.world.users.sample('patient')
  const before = pointsOf(patient)
  await app.type('请输入您的问题', '睡前要加餐吗？')
  await app.tap('15')
  servers.faults.next(questionEndpoints.createQuestion, { answerLost: true })
  await app.tap('发布问题')
  await eventually(() => expect(app.toasts).toHaveLength(1))
  // The title stays as it was, and the search for an earlier question compares titles alone.
  await eventually(() => app.type('对问题补充说明,可以更快获得解答(选填)', '睡前血糖6.5'))
  await app.tap('发布问题')
  await eventually(() => expect(app.toasts).toContain('上次提交的问题已发布'))
  expect(pointsOf(patient)).toBe(before - 15)
})

it('keeps a refused question', async () => {
  const app = await open()
  await app.type('请输入您的问题', '睡前要加餐吗？')
  servers.faults.next(questionEndpoints.createQuestion, { code: 500, tips: '您的禾点不足' })
  await app.tap('发布问题')
  await eventually(() => expect(app.toasts).toEqual(['您的禾点不足']))
  // The fault struck one request only, so the text that was kept can now go out unchanged.
  await app.tap('发布问题')
  await eventually(() => expect(app.toasts).toContain('发布成功'))
})
