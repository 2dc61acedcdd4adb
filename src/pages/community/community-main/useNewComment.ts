import { reactive } from 'vue'
import { type ArticleComment, type ArticleId, communityEndpoints } from '@/api/community'
import { getCurrentServerDay } from '@/common/dateFormat'
import { events } from '@/common/events'
import { sameId } from '@/common/ids'
import { getNew, postNew } from '@/common/request'
import { getbbsUserId } from '@/common/storage'
import { useDraft } from '@/mixin/useDraft'
import { useEarlierIds } from '@/mixin/useEarlierIds'
import { type NewRecord, useRecordChanges } from '@/mixin/useRecordChanges'

interface Answered {
  articleId: ArticleId
  /** The comment that is answered, 0 for the article itself. */
  commentId: number
  /** The comment at the head of the thread in which `commentId` stands. */
  rootCommentId: number
}

const quiet = { quiet: true }

/** The form for a comment or a reply. After a lost answer the next try first looks whether the text has arrived. */
export function useNewComment(answered: Answered) {
  const { articleId, commentId, rootCommentId } = answered
  const form = reactive({ content: '' })
  const draft = useDraft(`comment ${articleId} ${commentId}`, form)

  async function ownComments(): Promise<ArticleComment[]> {
    const loadtime = getCurrentServerDay('yyyy-MM-dd hh:mm:ss')
    const comments = commentId
      ? await getNew(communityEndpoints.CommentReplyList, { articleId, commentid: rootCommentId || commentId }, quiet)
      : (await getNew(communityEndpoints.ArticleCommentList, { articleId, page: 1, loadtime }, quiet)).map(
          ({ comment }) => comment,
        )
    return comments.filter(({ commentUser }) => sameId(commentUser, getbbsUserId()))
  }

  const newComment: NewRecord<{ content: string }, ArticleComment> = {
    send: ({ content }) => postNew(communityEndpoints.CreateComment, { ...answered, content }),
    find: async (sent) => (await ownComments()).filter(({ content }) => content === sent.content),
    idOf: (comment) => comment.commentId,
    earlier: useEarlierIds(async () => (await ownComments()).map((comment) => comment.commentId)),
  }
  const tell = () => events.emit('community_comment_refresh', {})
  const changes = useRecordChanges(tell, draft)
  void changes.lookBack(newComment)

  async function send(): Promise<void> {
    await changes.enter({ ...form }, newComment)
    draft.discard()
    tell()
  }

  return { form, draft, send }
}
