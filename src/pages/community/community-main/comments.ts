import { communityEndpoints, type CommentThread } from '@/api/community'
import { getNew, postNew } from '@/common/request'
import { createThreads, type Shown } from '@/components/pages/community/createThreads'

export type ShownComment = Shown<CommentThread>

/** Comments on articles, the latest first. The first page is loaded once the article is there. */
export const comments = createThreads<CommentThread>({
  ask: (page, options) => getNew(communityEndpoints.ArticleCommentList, page, options),
  askReplies: ({ articleId, commentId: commentid }) =>
    getNew(communityEndpoints.CommentReplyList, { articleId, commentid }),
  turnPraise: ({ articleId, commentId }) => postNew(communityEndpoints.SetCommentPraiseState, { articleId, commentId }),
  auto: false,
})
