import { type ArticleSummary, communityEndpoints } from '@/api/community'
import { events } from '@/common/events'
import { getNew, postNew } from '@/common/request'
import { getbbsUserId } from '@/common/storage'
import type { useDraft } from '@/mixin/useDraft'
import { useEarlierIds } from '@/mixin/useEarlierIds'
import { type NewRecord, useRecordChanges } from '@/mixin/useRecordChanges'

type Post = { content: string; imgs: string[] } | { content: string; videoID: string }

const quiet = { quiet: true }
/** A post whose answer was lost is looked for among so many of the user's latest. */
const latestArticles = 3

const ownArticles = () => getNew(communityEndpoints.MyArticlelist, { page: 1, userid: getbbsUserId() }, quiet)

/**
 * Publishes a post. After a lost answer the next try first looks whether the post is out, and replaces it if the user
 * has changed it. With a draft, this works also after the form was closed and opened again.
 */
export function useNewArticle(draft?: ReturnType<typeof useDraft>): (post: Post) => Promise<void> {
  const newArticle: NewRecord<Post, ArticleSummary> = {
    send: (post) =>
      'imgs' in post
        ? postNew(communityEndpoints.CreateArticle, post)
        : postNew(communityEndpoints.createVideoArticle, post),
    async find(post) {
      const latest = (await ownArticles()).slice(0, latestArticles)
      const whole = await Promise.all(
        latest.map(({ articleId: id }) => getNew(communityEndpoints.ArticleDetail, { id }, quiet)),
      )
      return latest.filter((_, index) => {
        const article = whole[index]
        return article?.content === post.content && (article.contentType === 'video') === 'videoID' in post
      })
    },
    idOf: ({ articleId }) => articleId,
    withdraw: ({ articleId }) => postNew(communityEndpoints.removeArticle, { articleId }),
    earlier: useEarlierIds(async () => (await ownArticles()).map(({ articleId }) => articleId)),
  }
  const tell = () => events.emit('articlePublished', {})
  const changes = useRecordChanges(tell, draft)
  void changes.lookBack(newArticle)

  return async (post) => {
    await changes.enter(post, newArticle)
    draft?.discard()
    tell()
  }
}
