/*
 * Handles questions, their answers and the reward in 禾点. The reward leaves the asker's points when
 * the question is created and reaches the answerer on adoption, so the two handlers together move
 * it once. Answers and replies share one flat list for each question and are told apart by
 * `rootId`. Handlers look up the stored objects and change them in place, and the small converters
 * above them shape what is sent.
 */
import { type Answer, questionEndpoints, type QuestionItem, type QuestionReply, rewards } from '@/api/question'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { refusalCode, refuse } from '../core/refuse'
import { movePoints, pointsOf } from '../shopPoints/data'
import { timeText } from '../world/times'
import type { User } from '../world/users'
import { findAnswer, findQuestion, newAnswer, questionsOf, type StoredAnswer, type StoredQuestion } from './data'

const [answersInPage, repliesShown] = [10, 4]

/** Questions with a reward for the answer that their asker adopts. */
export default function question({ newApi, world, files }: LocalServers) {
  const { anyone } = newApi
  // Answers have a `rootId` of 0; a reply carries the id of the answer it stands below.
  const roots = ({ answers }: StoredQuestion) => answers.filter(({ rootId }) => !rootId)

  // Lists show just the first picture, and commentNumber leaves replies out.
  const item = (question: StoredQuestion): QuestionItem => ({
    articleId: question.id,
    title: question.title,
    content: question.content,
    headImg: question.author.avatar,
    name: question.author.name,
    articleDate: question.at,
    imgs: question.pictures[0] ?? '',
    browseNumber: question.views,
    commentNumber: roots(question).length,
    rewardIntegral: question.reward,
    isAdopt: !!question.adopted,
  })

  // New questions are put at the front, which would shift later pages while somebody scrolls.
  // Leaving out those asked after `loadtime` keeps pages steady. The times are compared as text,
  // so both need the same form, one that sorts by time.
  anyone.onGet(questionEndpoints.questionlist, ({ page, pagesize, loadtime }) =>
    pageOf(
      questionsOf(world).filter(({ at }) => at <= loadtime),
      page,
      pagesize,
    ).map(item),
  )
  newApi.onGet(questionEndpoints.myquestionlist, ({ page, pagesize }, user) =>
    pageOf(
      questionsOf(world).filter(({ author }) => author === user),
      page,
      pagesize,
    ).map(item),
  )
  newApi.onGet(questionEndpoints.myCollectionquestionlist, ({ page, pagesize }, user) =>
    pageOf(
      questionsOf(world).filter(({ collectedBy }) => collectedBy.has(user)),
      page,
      pagesize,
    ).map(item),
  )

  anyone.onGet(questionEndpoints.questionDetail, ({ id }, reader) => {
    const question = findQuestion(world, id)
    // Every request counts as a view, including the asker's own and those of readers who are not
    // signed in.
    question.views++
    const { title, content, headImg, name, articleDate, commentNumber, isAdopt } = item(question)
    return {
      title,
      content,
      headImg,
      name,
      articleDate,
      commentNumber,
      isAdopt,
      imgs: question.pictures,
      isCollection: !!reader && question.collectedBy.has(reader),
      authorId: question.author.id,
    }
  })

  const reply = ({ id, rootId, to, author, content }: StoredAnswer): QuestionReply => ({
    commentId: id,
    rootCommentid: rootId,
    commentUserName: author.name,
    replyUserName: to?.author.name ?? '',
    content,
  })
  // Adoption is tested by identity, which works because `adopted` refers to the very object in the
  // question's list. Without a reader, isPraise is false.
  const told = (answer: StoredAnswer, { adopted }: StoredQuestion, reader?: User): Answer => ({
    commentId: answer.id,
    rootCommentid: answer.rootId,
    commentUserName: answer.author.name,
    commentUserHeadimg: answer.author.avatar,
    contentTime: answer.at,
    content: answer.content,
    isAdopt: answer === adopted,
    isPraise: !!reader && answer.praisedBy.has(reader),
    praiseNumber: answer.praisedBy.size,
  })
  // The test of `rootId` keeps answers out even when the id asked for is 0. Both ids become text
  // because the id may arrive as either type.
  const repliesTo = ({ answers }: StoredQuestion, id: number | string) =>
    answers.filter(({ rootId }) => rootId && String(rootId) === String(id)).map(reply)

  anyone.onGet(questionEndpoints.questionCommentlist, ({ articleId, page }, reader) => {
    const question = findQuestion(world, articleId)
    // `roots` filters into a new array, so reversing it leaves the stored order, oldest first,
    // untouched.
    return pageOf(roots(question).reverse(), page, answersInPage).map((answer) => {
      // The full list is needed for the total: with 6 replies, 4 are sent and the total says 6.
      const below = repliesTo(question, answer.id)
      return {
        comment: told(answer, question, reader),
        commentReply: below.slice(0, repliesShown),
        commentReplyTotal: below.length,
      }
    })
  })
  anyone.onGet(questionEndpoints.questionCommentReplylist, ({ articleId, commentId }) =>
    repliesTo(findQuestion(world, articleId), commentId),
  )

  // With a `commentId` of 0 this adds an answer. Replying to answer 12 stores 12 as `rootId` and
  // no `to`. Replying to reply 15 below it, with a `rootCommentId` of 12, stores 12 again and sets
  // `to` to reply 15.
  newApi.on(questionEndpoints.createComment, ({ articleId, commentId, rootCommentId, content }, user) => {
    const question = findQuestion(world, articleId)
    if (!content.trim()) refuse(refusalCode.refused, '请输入内容')
    // Looking it up also refuses an unknown id before anything is stored.
    const answered = commentId ? findAnswer(question, commentId) : undefined
    question.answers.push({
      ...newAnswer(world, user, content),
      rootId: rootCommentId || commentId,
      ...(answered?.rootId && { to: answered }),
    })
  })
  const turnOver = (those: Set<User>, user: User): void => {
    // Set.delete returns whether the user was present, so one call both removes and decides if
    // adding is needed.
    if (!those.delete(user)) those.add(user)
  }
  newApi.on(questionEndpoints.setCommentPraiseState, ({ articleId, commentId }, user) =>
    turnOver(findAnswer(findQuestion(world, articleId), commentId).praisedBy, user),
  )
  newApi.on(questionEndpoints.setCollectionState, ({ articleId }, user) =>
    turnOver(findQuestion(world, articleId).collectedBy, user),
  )
  newApi.on(questionEndpoints.setAcceptComment, ({ articleId, commentId }, user) => {
    const question = findQuestion(world, articleId)
    if (question.author !== user) refuse(refusalCode.refused, '只有提问者可以采纳答案')
    // This guard ensures the reward is paid once.
    if (question.adopted) refuse(refusalCode.refused, '该问题已采纳过答案')
    // An unknown answer is refused while the right side is evaluated, so the question stays open
    // and no points move.
    question.adopted = findAnswer(question, commentId)
    // The asker is not charged here, having paid when asking.
    movePoints(question.adopted.author, '回答被采纳', question.reward)
  })

  newApi.on(questionEndpoints.updateImg, ({ picCode }) => files.keep(picCode))
  newApi.on(questionEndpoints.createQuestion, ({ title, content, score, imgs }, user) => {
    if (!title.trim()) refuse(refusalCode.refused, '请输入您的问题')
    if (!rewards.includes(score)) refuse(refusalCode.refused, '悬赏禾点不正确')
    // All checks stand before the points are taken, so a refused question costs nothing. With 12
    // points, a reward of 20 is refused.
    if (score > pointsOf(user)) refuse(refusalCode.refused, '您的禾点不足')
    movePoints(user, '问答悬赏', -score)
    // Added at the front to keep the list latest first.
    questionsOf(world).unshift({
      id: world.nextId(),
      author: user,
      title,
      content,
      pictures: imgs,
      reward: score,
      at: timeText(world.now()),
      views: 0,
      collectedBy: new Set(),
      answers: [],
    })
  })
}
