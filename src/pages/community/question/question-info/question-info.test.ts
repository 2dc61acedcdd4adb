/*
 * Runs the question page in the app against simulated servers, and follows adoption, replies,
 * drafts and praise through lost, late and refused requests. A fault is set before the tap that
 * meets it, since it strikes the next request to its endpoint. The outcome is read from the
 * screen, the toasts, the requests sent or the author's points. Drafts are checked by closing the
 * field and opening it again, or by opening the page anew.
 */
import { expect, it } from 'vitest'
import { questionsOf } from '../../../../../server/question/data'
import { pointsOf } from '../../../../../server/shopPoints/data'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { questionEndpoints } from '@/api/question'
import { afterLogin } from '@/mixin/afterLogin'
import { pageUrl } from '@/platform/navigation'
import { pause } from '@/platform/pause'

const route = '/pages/community/question/question-info/question-info'
const ownQuestion = () => {
  const patient = servers.world.users.sample('patient')
  // An adopted answer rules a question out, so after an adoption this gives a different question
  // or throws.
  const question = questionsOf(servers.world).find(({ author, adopted }) => author === patient && !adopted)
  if (!question) throw new Error('The patient has asked nothing')
  return question
}
const openQuestion = (id = ownQuestion().id, score?: number) =>
  openApp(pageUrl(route, { id, score }), { as: 'patient' })

it('gives the reward once, though the answer was lost, and then offers it to nobody else', async () => {
  const app = await openQuestion()
  await app.sees('采纳答案')
  // Must be read before the adoption, while ownQuestion still gives the question that is open on
  // the screen.
  const { answers, reward } = ownQuestion()
  // Replies carry a rootId. The last entry without one is an answer to the question itself, and
  // its author is the one who should be paid.
  const author = answers.filter(({ rootId }) => !rootId).at(-1)?.author
  if (!author) throw new Error('There is no answer')
  const before = pointsOf(author)
  servers.faults.next(questionEndpoints.setAcceptComment, { answerLost: true })
  // The question's details fail twice as well, so they cannot tell at once that the adoption has
  // gone through.
  servers.faults.next(questionEndpoints.questionDetail, { offline: true, times: 2 })
  await app.tap('采纳答案')
  await eventually(() => expect(app.toasts).toHaveLength(1))
  await app.tap('采纳答案')
  await eventually(() => expect(app.toasts).toContain('已采纳'))
  await app.sees('已采纳')
  await eventually(() => expect(app.text()).not.toContain('采纳答案'))
  // Two taps but one request: the second tap has to find out that the reward was given, not give
  // it again.
  expect(servers.sentTo(questionEndpoints.setAcceptComment)).toHaveLength(1)
  expect(pointsOf(author)).toBe(before + reward)
})

it('keeps each text with whom it is for, until it is there once', async () => {
  const app = await openQuestion(6003)
  const comment = questionsOf(servers.world)
    .find(({ id }) => id === 6003)
    ?.answers.findLast(({ rootId }) => !rootId)
  if (!comment) throw new Error('There is no answer')
  // Tapping an answer opens the field for a reply to its author, whereas 我来回答 opens it for the
  // question. Each of the two keeps its own unsent text.
  await app.tap(comment.content)
  const reply = `回复${comment.author.name}`
  await app.type(reply, '谢谢您')
  await app.tap('关闭')
  await app.tap('我来回答')
  await app.type('我来回答', '同问')
  await app.tap('关闭')
  await app.tap(comment.content)
  await app.sees(reply)
  // The reply comes back here, not 同问, which was typed later but for the question.
  expect(document.querySelector('textarea')?.value).toBe('谢谢您')

  servers.faults.next(questionEndpoints.createComment, { answerLost: true })
  await app.tap('发表')
  await eventually(() => expect(app.toasts).toHaveLength(1))
  await app.tap('发表')
  await eventually(() => expect(app.toasts).toContain('发表成功'))
  await app.sees('谢谢您')
  // The comment answered here stands at the top of its thread, so there is no root above it and
  // rootCommentId is 0.
  const sent = { articleId: '6003', commentId: comment.id, rootCommentId: 0, content: '谢谢您' }
  expect(servers.sentTo(questionEndpoints.createComment)).toEqual([sent])
  await app.tap('我来回答')
  // Publishing the reply must leave the other unsent text alone.
  expect(document.querySelector('textarea')?.value).toBe('同问')
})

it('leaves what is written while an earlier text is still on its way', async () => {
  const app = await openQuestion(6003)
  await app.tap('我来回答')
  await app.type('我来回答', '同问')
  // Half a second leaves time to close the field, open it for someone else and type there before
  // the first text is confirmed.
  servers.faults.next(questionEndpoints.createComment, { delayMs: 500 })
  await app.tap('发表')
  await app.tap('关闭')
  await app.tap('同问，等一个答案。')
  // The placeholder names whoever is answered, so it is read from the field instead of being
  // written out here.
  const reply = await eventually(() => document.querySelector('textarea') ?? expect.fail('no field'))
  await app.type(reply.placeholder, '别太晚')
  await eventually(() => expect(app.toasts).toContain('发表成功'))
  // The late success belongs to 同问 and must not empty the field that is open now.
  expect(document.querySelector('textarea')?.value).toBe('别太晚')
  await app.tap('关闭')
  await app.tap('我来回答')
  expect(document.querySelector('textarea')?.value).toBe('')
})

it('forgets a text that came out after the user had left', async () => {
  const app = await openQuestion(6003)
  await app.tap('我来回答')
  await app.type('我来回答', '同问')
  servers.faults.next(questionEndpoints.createComment, { delayMs: 300 })
  await app.tap('发表')
  // The request has to be out before the page is left; its answer then arrives when the page is
  // gone.
  await eventually(() => expect(servers.sentTo(questionEndpoints.createComment)).toHaveLength(1))
  await app.tap('关闭')
  await app.tap('返回')
  // Longer than the delay of 300 ms, so the answer has come before the page is opened again.
  await pause(500)
  const again = await openQuestion(6003)
  await again.sees('同问')
  await again.tap('我来回答')
  expect(document.querySelector('textarea')?.value).toBe('')
})

it('shows the first replies, then all, and no reward of which it knows nothing', async () => {
  const app = await openQuestion(6003)
  await app.tap('查看全部7条回复')
  await app.sees('下次复查再看看')
  // The address carried no score, so no points may be shown; with a score of 5 the page below
  // shows 5禾点.
  expect(app.text()).not.toMatch(/查看全部|禾点/)
  const withReward = await openQuestion(6003, 5)
  await withReward.sees('5禾点')
})

it('keeps what a guest writes once they have logged in', async () => {
  // Opened without a user, so the tap on 我来回答 leads to the login page.
  const app = await openApp(pageUrl(route, { id: 6003 }))
  await app.tap('我来回答')
  await eventually(() => expect(app.screen()).toBe('pages/login/login/login'))
  servers.signIn('patient')
  await afterLogin('LoginSuccess')
  await app.tap('返回')
  await app.type('我来回答', '很长的回答')
  await app.tap('关闭')
  await app.tap('返回')
  const again = await openQuestion(6003)
  await again.tap('我来回答')
  expect(document.querySelector('textarea')?.value).toBe('很长的回答')
})

it('shows a reply below an answer that has many, without asking for all answers again', async () => {
  const app = await openQuestion(6003)
  await app.sees('查看全部7条回复')
  const before = servers.sentTo(questionEndpoints.questionCommentlist).length
  // The card that still offers to show all replies is the one whose thread is only partly loaded.
  const thread = [...document.querySelectorAll('.thread-card')].find((card) => card.textContent.includes('查看全部'))
  thread?.querySelector<HTMLElement>('.thread-card__text')?.click()
  const field = await eventually(() => document.querySelector('textarea') ?? expect.fail('no field'))
  await app.type(field.placeholder, '第八个回复')
  await app.tap('发表')
  await app.sees('第八个回复')
  // An unchanged count shows that the new reply appeared without the list of answers being loaded
  // again.
  expect(servers.sentTo(questionEndpoints.questionCommentlist)).toHaveLength(before)
})

it('gives a refused praise back', async () => {
  const app = await openQuestion(6003)
  const count = () => [...document.querySelectorAll('.thread-card .switch-button')].at(-1)?.textContent
  await app.sees('回答')
  // Waits for the number to be drawn, since an empty text would make the comparisons below
  // meaningless.
  await eventually(() => expect(count()).toBeTruthy())
  const before = count()
  // The delay leaves a moment in which the changed number can be seen before the refusal takes it
  // back.
  servers.faults.next(questionEndpoints.setCommentPraiseState, { code: 500, tips: '操作过于频繁', delayMs: 50 })
  await app.tap('赞')
  expect(count()).not.toBe(before)
  await eventually(() => expect(app.toasts).toEqual(['操作过于频繁']))
  expect(count()).toBe(before)
})
