import { type ArticleId, communityEndpoints, type CommentThread } from '@/api/community'
import { getCurrentServerDay } from '@/common/dateFormat'
import { getNew } from '@/common/request'
import { type PagedRows, usePagedRows } from '@/components/common/list/usePagedRows'
import { commentPraises, praiseIn } from '@/components/pages/community/articleStates'

export interface ShownThread extends CommentThread {
  /** Where the server has it. */
  place: { articleId: ArticleId; commentId: number; page: number; loadtime: string }
  /** The user has asked for all replies, or writes one himself, which stands last: they are there after a reload, too. */
  isOpen: boolean
}

/** What is said of an article, the latest first; to be loaded once it is there. */
export function useComments(articleId: ArticleId): PagedRows<ShownThread> {
  let loadtime = ''

  async function showAgain(thread: CommentThread, page: number): Promise<ShownThread> {
    const { commentId } = thread.comment
    const isOpen = comments.rows.some((shown) => shown.isOpen && shown.comment.commentId === commentId)
    const shown = { ...thread, place: { articleId, commentId, page, loadtime }, isOpen }
    if (isOpen && thread.commentReplyTotal > thread.commentReply.length) await showAllReplies(shown).catch(console.warn)
    return shown
  }

  const comments = usePagedRows<ShownThread>(
    async ({ num: page }) => {
      if (page === 1) loadtime = getCurrentServerDay('yyyy-MM-dd hh:mm:ss')
      const hear = commentPraises.listen()
      const threads = await getNew(communityEndpoints.ArticleCommentList, { articleId, page, loadtime })
      const shown = await Promise.all(threads.map((thread) => showAgain(thread, page)))
      for (const { place, comment } of shown) hear(place, praiseIn(comment))
      return shown
    },
    { key: ({ comment }) => comment.commentId, auto: false },
  )
  return comments
}

/** In place of the first few. */
export async function showAllReplies(thread: ShownThread): Promise<void> {
  const { articleId, commentId: commentid } = thread.place
  const commentReply = await getNew(communityEndpoints.CommentReplyList, { articleId, commentid })
  Object.assign(thread, { commentReply, commentReplyTotal: 0, isOpen: true })
}
