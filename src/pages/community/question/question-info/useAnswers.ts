/*
 * Loads the answers to a question page by page and feeds what each page tells about praise into
 * the switches. Every row keeps the place it came from. With that place the switch can ask for the
 * same page again, and the full list of replies can be fetched.
 */
import { type QuestionAnswer, questionEndpoints, type QuestionId } from '@/api/question'
import { getNew, postNew } from '@/common/request'
import { type PagedRows, usePagedRows } from '@/components/common/list/usePagedRows'
import { createSwitches } from '@/components/pages/community/switches'

interface Place {
  articleId: QuestionId
  commentId: number
  /** The page of the answers on which it stands. */
  page: number
}

export interface ShownAnswer extends QuestionAnswer {
  place: Place
}

export const answerPraises = createSwitches<Place>({
  idOf: ({ commentId }) => commentId,
  // Only the ids are sent, not the state wanted, so the body is the same for praising and for
  // taking it back.
  turn: ({ articleId, commentId }) =>
    postNew(questionEndpoints.setCommentPraiseState, { articleId: String(articleId), commentId }),
  async look({ articleId, commentId, page }) {
    // Searches just the page noted when the answer was loaded. If it has since moved to another
    // page, the result is undefined.
    const answers = await getNew(questionEndpoints.questionCommentlist, { articleId, page })
    const answer = answers.find(({ comment }) => comment.commentId === commentId)?.comment
    return answer && { isOn: answer.isPraise, count: answer.praiseNumber }
  },
  atOnce: true,
})

/** What is answered. Only an empty page tells that nothing follows: how long one is, is the server's affair. */
export function useAnswers(articleId: QuestionId): PagedRows<ShownAnswer> {
  return usePagedRows(
    async ({ num: page }) => {
      // Listening begins before the request goes out, so a praise given while the page is under
      // way falls within it.
      const hear = answerPraises.listen()
      const answers = await getNew(questionEndpoints.questionCommentlist, { articleId, page })
      const rows = answers.map((answer) => {
        const { commentId, isPraise, praiseNumber } = answer.comment
        const place = { articleId, commentId, page }
        hear(place, { isOn: isPraise, count: praiseNumber })
        return { ...answer, place }
      })
      return { rows, more: rows.length > 0 }
    },
    { key: ({ comment }) => comment.commentId },
  )
}

/** In place of the first few. */
export async function showAllReplies(answer: ShownAnswer): Promise<void> {
  const { articleId, commentId } = answer.place
  // Writes into the row passed in. If the request fails, the first few replies stay.
  answer.commentReply = await getNew(questionEndpoints.questionCommentReplylist, { articleId, commentId })
}
