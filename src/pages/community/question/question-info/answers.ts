/*
 * Connects the shared comment threads to the question endpoints: pages of answers, the replies
 * below one answer, and its praise.
 */
import { type QuestionAnswer, questionEndpoints } from '@/api/question'
import { getNew, postNew } from '@/common/request'
import { createThreads, type Shown } from '@/components/pages/community/createThreads'

export type ShownAnswer = Shown<QuestionAnswer>

export const answers = createThreads<QuestionAnswer>({
  ask: ({ articleId, page }, options) => getNew(questionEndpoints.questionCommentlist, { articleId, page }, options),
  askReplies: ({ articleId, commentId }) =>
    getNew(questionEndpoints.questionCommentReplylist, { articleId, commentId }),
  // This endpoint gets the article's id as a text, even where the page holds a number.
  turnPraise: ({ articleId, commentId }) =>
    postNew(questionEndpoints.setCommentPraiseState, { articleId: String(articleId), commentId }),
  praisesAtOnce: true,
  endsEmpty: true,
})
