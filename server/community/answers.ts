/*
 * Answers the calls of the community screens: articles, comments, praise, follows and publishing.
 * Reading handlers pick stored objects from `data.ts` and turn them into the fields that the app
 * expects, with flags that depend on the reader. Writing handlers change the same stored objects
 * in place, so the next read shows the change. Refusals come before the change, so a refused call
 * leaves the data as it was. Handlers under `anyone` may run without a user, which is why `reader`
 * is optional there.
 */
import {
  type ArticleComment,
  type ArticleSummary,
  communityEndpoints,
  type CommentThread,
  type CommunityUser,
} from '@/api/community'
import type { BbsuserId, Numeric } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { snapshotAddress } from '../core/pictures'
import { refusalCode, refuse } from '../core/refuse'
import { timeText } from '../world/times'
import type { User } from '../world/users'
import { uploadedVideos } from '../videoUpload/data'
import {
  articlesBy,
  articlesOf,
  communityOf,
  fansOf,
  findArticle,
  followsOf,
  newComment,
  praisesFor,
  type StoredArticle,
  type StoredComment,
} from './data'

const [articlesInPage, rowsInPage, commentsInPage, repliesShown] = [8, 20, 10, 4]

/** Articles, their comments and their authors. */
export default function community({ newApi, world }: LocalServers) {
  const { anyone } = newApi

  // Without a reader `isPraise` is false. The number is the size of the same map, so turning a
  // praise over changes both at once.
  const summary = (article: StoredArticle, reader?: User): ArticleSummary => ({
    articleId: article.id,
    title: article.title,
    imgs: article.cover,
    imgHeight: article.coverHeight,
    authorId: article.author.id,
    name: article.author.name,
    headImg: article.author.avatar,
    isPraise: !!reader && article.praisedBy.has(reader.id),
    praiseNumber: article.praisedBy.size,
  })
  // Expects a list that is already filtered and in its final order. Summaries are made after
  // paging, for the articles of that page alone.
  const page = (articles: readonly StoredArticle[], number: string, size: number, reader?: User) =>
    pageOf(articles, number, size).map((article) => summary(article, reader))

  anyone.onGet(communityEndpoints.ArticleList, ({ page: number, pagesize, search, loadtime }, reader) => {
    // New articles go to the front of the list. Without the test of `loadtime`, a post published
    // between the loading of page 1 and page 2 would push the last article of page 1 onto page 2
    // as well.
    const found = communityOf(world).articles.filter(
      ({ at, title, content, author }) =>
        at <= loadtime && [title, content, author.name].some((text) => text.includes(search ?? '')),
    )
    return page(found, number, Number(pagesize), reader)
  })
  anyone.onGet(communityEndpoints.ArticleDetail, ({ id }, reader) => {
    const article = findArticle(world, id)
    // Reading changes data too: the time of this visit replaces that of an earlier one, which
    // moves the article to the front of the reader's browsing list.
    if (reader) article.readBy.set(reader.id, timeText(world.now()))
    // The order counts: `imgs` has to follow the spread, because the summary fills the same field
    // with the cover alone.
    return {
      ...summary(article, reader),
      content: article.content,
      contentType: article.isVideo ? 'video' : 'text',
      imgs: article.media,
      shareImg: article.cover,
      articleData: article.at,
      isCollection: !!reader && article.collectedBy.has(reader.id),
      isFollowAuthor: !!reader && followsOf(reader).has(article.author.id),
      commentNumber: article.comments.length,
    }
  })

  // A reply to the thread's first comment has no `answers`, so `isReplyComment` is true only for a
  // reply to another reply.
  const told = (comment: StoredComment, reader?: User): ArticleComment => ({
    commentId: comment.id,
    rootCommentid: comment.rootId,
    commentUser: comment.author.id,
    commentUserName: comment.author.name,
    commentUserHeadimg: comment.author.avatar,
    contentTime: comment.at,
    content: comment.content,
    isPraise: !!reader && comment.praisedBy.has(reader.id),
    praiseNumber: comment.praisedBy.size,
    isReplyComment: !!comment.answers,
    replyUserName: comment.answers?.author.name ?? '',
  })
  // Ids may arrive as texts, hence the comparison as text. Testing `rootId` first keeps out
  // comments on the article itself, whose `rootId` is 0.
  const repliesTo = ({ comments }: StoredArticle, id: number | string) =>
    comments.filter(({ rootId }) => rootId && String(rootId) === String(id))

  anyone.onGet(communityEndpoints.ArticleCommentList, ({ articleId, page: number, loadtime }, reader) => {
    const article = findArticle(world, articleId)
    // `filter` makes a new array, so `reverse` leaves the stored order alone. New comments are
    // pushed to the end, which is why turning the list round puts the newest thread first.
    const roots = article.comments.filter(({ rootId, at }) => !rootId && at <= loadtime).reverse()
    return pageOf(roots, number, commentsInPage).map((comment): CommentThread => {
      // With 7 replies the thread carries the first 4 and a total of 7. Replies are not held to
      // `loadtime`.
      const replies = repliesTo(article, comment.id)
      return {
        comment: told(comment, reader),
        commentReply: replies.slice(0, repliesShown).map((reply) => told(reply, reader)),
        commentReplyTotal: replies.length,
      }
    })
  })
  // Gives the whole thread in stored order and without pages, including the replies already sent
  // with the comment list.
  anyone.onGet(communityEndpoints.CommentReplyList, ({ articleId, commentid }, reader) =>
    repliesTo(findArticle(world, articleId), commentid).map((reply) => told(reply, reader)),
  )
  newApi.on(communityEndpoints.CreateComment, ({ articleId, commentId, rootCommentId, content }, user) => {
    const { comments } = findArticle(world, articleId)
    if (!content.trim()) refuse(refusalCode.refused, '请输入评论内容')
    // The comparison is strict, so `commentId` has to be a number. With 0, for a comment on the
    // article itself, nothing is found and the next line lets it pass.
    const answered = comments.find(({ id }) => id === commentId)
    if (commentId && !answered) refuse(refusalCode.refused, '评论不存在或已删除')
    // `rootId` has to come after the spread, which sets it to 0. Threads are one level deep:
    // answering comment 12 with `rootCommentId` 0 gives `rootId` 12 and no `answers`; answering
    // reply 15 of that thread with `rootCommentId` 12 gives `rootId` 12 and `answers` pointing to
    // 15.
    comments.push({
      ...newComment(world, user, content),
      rootId: rootCommentId || commentId,
      ...(answered?.rootId && { answers: answered }),
    })
  })
  // Stores nothing. The lookup refuses an unknown article, and `void` keeps the found one out of
  // the answer.
  newApi.on(communityEndpoints.createShareRecord, ({ articleId }) => void findArticle(world, articleId))

  // `delete` tells whether an entry was there, so the first call adds the user with the time and
  // the second takes the entry away. No wanted state is read from the call; sending it twice
  // undoes it.
  const turnOver = (those: Map<Numeric<BbsuserId>, string>, { id }: User): void => {
    if (!those.delete(id)) those.set(id, timeText(world.now()))
  }
  newApi.on(communityEndpoints.SetPraiseState, ({ articleId }, user) =>
    turnOver(findArticle(world, articleId).praisedBy, user),
  )
  newApi.on(communityEndpoints.SetArticleCollectionState, ({ articleId }, user) =>
    turnOver(findArticle(world, articleId).collectedBy, user),
  )
  newApi.on(communityEndpoints.SetCommentPraiseState, ({ articleId, commentId }, user) => {
    // Replies are found as well, since they stand in the same flat list as the comments.
    const comment = findArticle(world, articleId).comments.find(({ id }) => id === commentId)
    turnOver((comment ?? refuse(refusalCode.refused, '评论不存在或已删除')).praisedBy, user)
  })
  const author = (id: BbsuserId): User => world.users.get(id) ?? refuse(refusalCode.refused, '用户不存在')
  newApi.on(communityEndpoints.SetAuthorFollowState, ({ authorid }, user) => {
    // Looking the author up first keeps ids of unknown users out of the set.
    const { id } = author(authorid as Numeric<BbsuserId>)
    if (id === user.id) refuse(refusalCode.refused, '不能关注自己')
    if (!followsOf(user).delete(id)) followsOf(user).add(id)
  })

  newApi.onUpload(communityEndpoints.UploadImg)
  // Expects input that the calling handler has tested. The title is the first line of the text,
  // cut to 30 characters.
  const publish = (user: User, content: string, media: string[], isVideo: boolean): void => {
    const title = content.split('\n')[0]?.slice(0, 30) ?? ''
    // Goes to the front because the list is kept with the latest first. A video has no picture of
    // its own, so its cover is a snapshot address made from the title. Its size fits the height of
    // 460 by the ratio used in `data.ts`: 460 × 500 / 345 is about 667.
    communityOf(world).articles.unshift({
      id: world.nextId(),
      author: user,
      title,
      content,
      media,
      isVideo,
      cover: isVideo ? snapshotAddress(title, 500, 667) : (media[0] ?? ''),
      coverHeight: 460,
      at: timeText(world.now()),
      praisedBy: new Map(),
      collectedBy: new Map(),
      readBy: new Map(),
      comments: [],
    })
  }
  newApi.on(communityEndpoints.CreateArticle, ({ content, imgs }, user) => {
    if (!imgs.length) refuse(refusalCode.refused, '请上传文章图片')
    publish(user, content, imgs, false)
  })
  newApi.on(communityEndpoints.createVideoArticle, ({ content, videoID }, user) => {
    // The id is exchanged for the stored upload, which becomes the only entry of `media`.
    const video = uploadedVideos(world).get(videoID) ?? refuse(refusalCode.refused, '视频不存在，请重新上传')
    publish(user, content, [video], true)
  })
  newApi.on(communityEndpoints.removeArticle, ({ articleId }, user) => {
    const article = findArticle(world, articleId)
    // Compares the user objects themselves, not their ids, so this relies on one object for each
    // user.
    if (article.author !== user) refuse(refusalCode.refused, '只能删除自己的文章')
    const { articles } = communityOf(world)
    // The article was just found in this same list, so `indexOf` cannot give -1, with which
    // `splice` would remove the last article.
    articles.splice(articles.indexOf(article), 1)
  })

  anyone.onGet(communityEndpoints.GetAuthorInfo, ({ authorid }, reader) => {
    const user = author(authorid)
    return {
      authorId: user.id,
      name: user.name,
      headImg: user.avatar,
      countFan: fansOf(user).length,
      countFollow: followsOf(user).size,
      isFollow: !!reader && followsOf(reader).has(user.id),
    }
  })
  // The query names the author whose articles are listed; `reader` only decides the praise flags.
  anyone.onGet(communityEndpoints.MyArticlelist, ({ page: number, userid }, reader) => {
    return page(articlesOf(author(userid)), number, articlesInPage, reader)
  })
  newApi.onGet(communityEndpoints.myPraiseArticlelist, ({ page: number }, user) =>
    page(articlesBy(user, 'praisedBy'), number, articlesInPage, user),
  )
  newApi.onGet(communityEndpoints.myCollectionArticlelist, ({ page: number }, user) =>
    page(articlesBy(user, 'collectedBy'), number, articlesInPage, user),
  )
  newApi.onGet(communityEndpoints.myBrowseArticlelist, ({ page: number }, user) =>
    page(articlesBy(user, 'readBy'), number, rowsInPage, user),
  )

  // The next two lists name the same things differently. The app reads both.
  const about = ({ id, title, cover }: StoredArticle) => ({ articleId: id, title, source: cover })
  newApi.onGet(communityEndpoints.myCommentArticlelist, ({ page: number }, user) => {
    // A stored comment does not know its article, so both are paired before filtering. The user's
    // replies are listed along with the comments on articles.
    const own = communityOf(world)
      .articles.flatMap((article) => article.comments.map((comment) => ({ article, comment })))
      .filter(({ comment }) => comment.author === user)
      .sort((one, other) => other.comment.at.localeCompare(one.comment.at))
    // `as never` switches off the type check of this answer, so a wrong field name here is not
    // reported.
    return pageOf(own, number, rowsInPage).map(({ article, comment }) => ({
      ...about(article),
      commentUser: user.id,
      commentUserName: user.name,
      commentUserHeadimg: user.avatar,
      commentTime: comment.at,
      comment: comment.content,
    })) as never
  })
  // A praise keeps only the user's id, so name and picture are looked up on each request and show
  // the present profile.
  newApi.onGet(
    communityEndpoints.myGetPraiseArticlelist,
    ({ page: number }, user) =>
      pageOf(praisesFor(user), number, rowsInPage).map(({ article, from, at }) => ({
        ...about(article),
        praiseUser: from,
        praiseUserName: world.users.get(from)?.name ?? '',
        praiseUserHeadimg: world.users.get(from)?.avatar ?? '',
        contentTime: at,
        content: '赞了您的文章',
      })) as never,
  )

  // Takes a set from `followsOf` or an array from `fansOf` and keeps its order, so followed
  // authors appear in the order in which they were followed.
  const people = (ids: Iterable<Numeric<BbsuserId>>): CommunityUser[] =>
    [...ids].map((id) => ({
      bbsuserid: id,
      name: world.users.get(id)?.name ?? '',
      headimg: world.users.get(id)?.avatar ?? '',
    }))
  newApi.onGet(communityEndpoints.myfollowuser, ({ page: number, pagesize }, user) =>
    pageOf(people(followsOf(user)), number, pagesize),
  )
  newApi.onGet(communityEndpoints.myFansUser, ({ page: number, pagesize }, user) =>
    pageOf(people(fansOf(user)), number, pagesize),
  )
}
