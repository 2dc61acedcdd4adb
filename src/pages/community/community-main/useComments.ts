import { communityEndpoints, type CommentThread } from '@/api/community'
import { getNew, postNew } from '@/common/request'
import { createThreads, type Shown } from '@/components/pages/community/createThreads'

export type ShownThread = Shown<CommentThread>

/** What is said of an article, the latest first; to be loaded once it is there. */
export const {
  useThreads: useComments,
  praises: commentPraises,
  showAllReplies,
} = createThreads<CommentThread>({
  ask: (page, options) => getNew(communityEndpoints.ArticleCommentList, page, options),
  askReplies: ({ articleId, commentId: commentid }) =>
    getNew(communityEndpoints.CommentReplyList, { articleId, commentid }),
  turnPraise: ({ articleId, commentId }) => postNew(communityEndpoints.SetCommentPraiseState, { articleId, commentId }),
  auto: false,
})
