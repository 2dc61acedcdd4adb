import { type ArticleId, communityEndpoints, type CommentThread } from '@/api/community'
import { getCurrentServerDay } from '@/common/dateFormat'
import { getNew } from '@/common/request'
import { type PagedRows, usePagedRows } from '@/components/common/list/usePagedRows'
import { commentPraises, praiseIn } from '@/components/pages/community/articleStates'

export interface ShownThread extends CommentThread {
  /** Where the server has it. */
  place: { articleId: ArticleId; commentId: number; page: number; loadtime: string }
}

/** What is said of an article, the latest first; to be loaded once it is there. */
export function useComments(articleId: ArticleId): PagedRows<ShownThread> {
  let loadtime = ''

  return usePagedRows(
    async ({ num: page }) => {
      if (page === 1) loadtime = getCurrentServerDay('yyyy-MM-dd hh:mm:ss')
      const hear = commentPraises.listen()
      const threads = await getNew(communityEndpoints.ArticleCommentList, { articleId, page, loadtime })
      return threads.map((thread) => {
        const place = { articleId, commentId: thread.comment.commentId, page, loadtime }
        hear(place, praiseIn(thread.comment))
        return { ...thread, place }
      })
    },
    { key: ({ comment }) => comment.commentId, auto: false },
  )
}

/** In place of the first few. */
export async function showAllReplies(thread: ShownThread): Promise<void> {
  const { articleId, commentId: commentid } = thread.place
  const commentReply = await getNew(communityEndpoints.CommentReplyList, { articleId, commentid })
  Object.assign(thread, { commentReply, commentReplyTotal: 0 })
}
