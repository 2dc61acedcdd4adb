/*
 * Plays one rewarded question through the endpoints, switching between asker and answerer by
 * signing in, and compares both balances at the end.
 */
import { expect, it } from 'vitest'
import { questionEndpoints } from '@/api/question'
import { getNew, postNew } from '@/common/request'
import { useLocalServers } from '../../testing/localServers'
import { pointsOf } from '../shopPoints/data'
import { questionsOf } from './data'

const servers = useLocalServers()

it('moves the reward from the asker to the one whose answer is adopted, once', async () => {
  const { users } = servers.world
  const [patient, counselor] = [users.sample('patient'), users.sample('counselor')]
  // Read before the question is asked, because asking already takes the 20 points.
  const before = [pointsOf(patient), pointsOf(counselor)] as const
  servers.signIn('patient')
  await postNew(questionEndpoints.createQuestion, { title: '问', content: '', score: 20, imgs: [] })
  // The list is latest first, so its head is the question just created.
  const [question] = questionsOf(servers.world)
  const articleId = String(question?.id)

  servers.signIn('counselor')
  await postNew(questionEndpoints.createComment, { articleId, commentId: 0, rootCommentId: 0, content: '答' })
  const [answer] = await getNew(questionEndpoints.questionCommentlist, { articleId, page: 1 })
  const adopted = { articleId, commentId: answer?.comment.commentId ?? 0 }
  // The counselor wrote the answer but did not ask, so adopting it is refused.
  await expect(postNew(questionEndpoints.setAcceptComment, adopted)).rejects.toThrow()

  servers.signIn('patient')
  await postNew(questionEndpoints.setAcceptComment, adopted)
  // A second adoption by the asker must fail; otherwise the reward would be paid twice and the
  // sums below would not match.
  await expect(postNew(questionEndpoints.setAcceptComment, adopted)).rejects.toThrow()
  expect([pointsOf(patient), pointsOf(counselor)]).toEqual([before[0] - 20, before[1] + 20])
  expect(await getNew(questionEndpoints.questionDetail, { id: articleId })).toMatchObject({ isAdopt: true })
})
