import { endpoint } from '@/common/endpoint'
import { envConfig } from '@/common/envConfig'
import type { BbsuserId } from '@/common/ids'
import {
  idOf,
  innerRowsOf,
  isRow,
  isYes,
  numberOf,
  numbers,
  type Row,
  rowOf,
  rowsOf,
  textOf,
  withTexts,
} from './answers'

/** Pushes and chat cards write it as a text. */
export type ArticleId = number | string

/** What the page of an article is opened with. */
interface ArticleRef {
  id: ArticleId
  /** Stands in the title bar. */
  title: string
}

/** An article in a list. */
export interface ArticleSummary {
  articleId: ArticleId
  title: string
  /** The address of the cover. */
  imgs: string
  /** The cover's height in rpx, which the columns limit; 0 if it is unknown. */
  imgHeight: number
  authorId: BbsuserId
  name: string
  headImg: string
  isPraise: boolean
  praiseNumber: number
}

/** A text with pictures, or with a video. */
export interface Article {
  articleId: ArticleId
  title: string
  content: string
  /** "video"; anything else is a text with pictures. */
  contentType: string
  /** Addresses of the pictures, or that of the video alone. */
  imgs: string[]
  shareImg: string
  authorId: BbsuserId
  name: string
  headImg: string
  /** When it was published. */
  articleData: string
  isPraise: boolean
  praiseNumber?: number | undefined
  isCollection: boolean
  isFollowAuthor: boolean
  commentNumber: number
}

/** A comment on an article, or a reply to one. */
export interface ArticleComment {
  commentId: number
  /** The comment on the article below which a reply stands; 0 for that comment itself. */
  rootCommentid: number
  commentUser: BbsuserId
  commentUserName: string
  commentUserHeadimg: string
  contentTime: string
  content: string
  isPraise: boolean
  praiseNumber: number
  /** Answers another reply, which `replyUserName` has written. */
  isReplyComment: boolean
  replyUserName: string
}

export interface CommentThread {
  comment: ArticleComment
  commentReply: ArticleComment[]
  commentReplyTotal: number
}

export interface AuthorInfo {
  authorId: BbsuserId
  name: string
  headImg: string
  countFan: number
  countFollow: number
  isFollow: boolean
}

/** A fan, or somebody whom the user follows. */
export interface CommunityUser {
  bbsuserid: BbsuserId
  name: string
  headimg: string
}

/** A comment that the user has written on an article, or a praise that an article of theirs has got. */
export interface ArticleActivity {
  userid: BbsuserId
  name: string
  headimg: string
  /** A date-time text. */
  time: string
  text: string
  articleId: ArticleId
  title: string
  /** The address of the article's picture. */
  source: string
}

export const articleRef = ({ articleId: id, title }: Pick<ArticleSummary, 'articleId' | 'title'>): ArticleRef => ({
  id,
  title,
})

const readSummaries = (answer: unknown): ArticleSummary[] =>
  rowsOf(answer).map((row) => ({
    ...withTexts(row, 'title', 'imgs', 'name', 'headImg'),
    authorId: idOf(row.authorId),
    ...numbers(row, 'imgHeight', 'praiseNumber'),
    articleId: idOf(row.articleId),
    isPraise: isYes(row.isPraise),
  }))

function readArticle(answer: unknown): Article {
  const row = rowOf(answer)
  return {
    ...withTexts(row, 'title', 'content', 'contentType', 'shareImg', 'name', 'headImg', 'articleData'),
    authorId: idOf(row.authorId),
    articleId: idOf(row.articleId),
    imgs: (Array.isArray(row.imgs) ? row.imgs : [row.imgs]).map(textOf).filter(Boolean),
    isPraise: isYes(row.isPraise),
    praiseNumber: numberOf(row.praiseNumber),
    isCollection: isYes(row.isCollection),
    isFollowAuthor: isYes(row.isFollowAuthor),
    ...numbers(row, 'commentNumber'),
  }
}

const readComment = (row: Row): ArticleComment => ({
  ...withTexts(row, 'commentUserName', 'commentUserHeadimg', 'contentTime', 'content', 'replyUserName'),
  commentUser: idOf(row.commentUser),
  ...numbers(row, 'commentId', 'rootCommentid', 'praiseNumber'),
  isPraise: isYes(row.isPraise),
  isReplyComment: isYes(row.isReplyComment),
})

const readThreads = (answer: unknown): CommentThread[] =>
  rowsOf(answer).flatMap((row) =>
    isRow(row.comment)
      ? {
          comment: readComment(row.comment),
          commentReply: innerRowsOf(row.commentReply).map(readComment),
          ...numbers(row, 'commentReplyTotal'),
        }
      : [],
  )

function readAuthor(answer: unknown): AuthorInfo {
  const row = rowOf(answer)
  return {
    ...withTexts(row, 'name', 'headImg'),
    authorId: idOf(row.authorId),
    ...numbers(row, 'countFan', 'countFollow'),
    isFollow: isYes(row.isFollow),
  }
}

const readUsers = (answer: unknown): CommunityUser[] =>
  rowsOf(answer).map((row) => ({ ...withTexts(row, 'name', 'headimg'), bbsuserid: idOf(row.bbsuserid) }))

/** The server's records of comments and of praise have different field names. */
const readActivities =
  (kind: 'comment' | 'praise') =>
  (answer: unknown): ArticleActivity[] =>
    rowsOf(answer).map((row) => ({
      userid: idOf(row[`${kind}User`]) as BbsuserId,
      name: textOf(row[`${kind}UserName`]),
      headimg: textOf(row[`${kind}UserHeadimg`]),
      time: textOf(kind === 'comment' ? row.commentTime : row.contentTime),
      text: textOf(kind === 'comment' ? row.comment : row.content),
      articleId: idOf(row.articleId),
      title: textOf(row.title),
      source: textOf(row.source),
    }))

interface ByPage {
  /** From 1. */
  page: number
}

/**
 * Articles, comments and authors. Each of the four `Set…State` reverses the present state, so sending one twice changes
 * nothing.
 */
export const communityEndpoints = {
  /** The address to which an upload path is appended. */
  BaseUrl: envConfig.quorvelApi_v2_Url,
  /** All pages of one run carry the same `loadtime`, so that they are cut from the same state of the feed. */
  ArticleList: endpoint.getNew<ByPage & { pagesize: number; search: string; loadtime: string }, ArticleSummary[]>(
    '/Community/articlelist',
    readSummaries,
  ),
  ArticleDetail: endpoint.getNew<{ id: ArticleId }, Article>('/Community/ArticleDetail', readArticle),
  ArticleCommentList: endpoint.getNew<{ articleId: ArticleId; page: number; loadtime: string }, CommentThread[]>(
    '/Community/articleCommentlist',
    readThreads,
  ),
  /** All replies to one comment. */
  CommentReplyList: endpoint.getNew<{ articleId: ArticleId; commentid: number }, ArticleComment[]>(
    '/community/articleCommentReplylist',
    (answer) => rowsOf(answer).map(readComment),
  ),
  /** `commentId` is the comment that is answered, 0 for the article. */
  CreateComment: endpoint.postNew<
    { articleId: ArticleId; commentId: number; rootCommentId: number; content: string },
    void
  >('/Community/CreateComment'),
  createShareRecord: endpoint.postNew<{ articleId: ArticleId }, void>('/community/createShareRecord'),
  SetAuthorFollowState: endpoint.postNew<{ authorid: number }, void>('/Community/SetAuthorFollowState'),
  SetPraiseState: endpoint.postNew<{ articleId: ArticleId }, void>('/Community/SetPraiseState'),
  SetArticleCollectionState: endpoint.postNew<{ articleId: ArticleId }, void>('/Community/SetArticleCollectionState'),
  SetCommentPraiseState: endpoint.postNew<{ articleId: ArticleId; commentId: number }, void>(
    '/Community/SetCommentPraiseState',
  ),
  UploadImg: endpoint.uploadNew('/community/uploadArticleImg'),
  CreateArticle: endpoint.postNew<{ content: string; imgs: string[] }, void>('/community/CreateArticle'),
  createVideoArticle: endpoint.postNew<{ content: string; videoID: string }, void>('/community/createVideoArticle'),
  MyArticlelist: endpoint.getNew<ByPage & { userid: BbsuserId }, ArticleSummary[]>(
    '/Community/myArticlelist',
    readSummaries,
  ),
  GetAuthorInfo: endpoint.getNew<{ authorid: BbsuserId }, AuthorInfo>('/community/getAuthorInfo', readAuthor),
  removeArticle: endpoint.postNew<{ articleId: ArticleId }, void>('/community/removeArticle'),
  myPraiseArticlelist: endpoint.getNew<ByPage, ArticleSummary[]>('/community/myPraiseArticlelist', readSummaries),
  myCollectionArticlelist: endpoint.getNew<ByPage, ArticleSummary[]>(
    '/community/myCollectionArticlelist',
    readSummaries,
  ),
  myCommentArticlelist: endpoint.getNew<ByPage, ArticleActivity[]>(
    '/community/myCommentArticlelist',
    readActivities('comment'),
  ),
  myBrowseArticlelist: endpoint.getNew<ByPage, ArticleSummary[]>('/community/myBrowseArticlelist', readSummaries),
  myGetPraiseArticlelist: endpoint.getNew<ByPage, ArticleActivity[]>(
    '/community/myGetPraiseArticlelist',
    readActivities('praise'),
  ),
  myfollowuser: endpoint.getNew<ByPage & { pagesize: number }, CommunityUser[]>('/community/myFollowUser', readUsers),
  myFansUser: endpoint.getNew<ByPage & { pagesize: number }, CommunityUser[]>('/community/myFansUser', readUsers),
}

/**
 * The address of the file that says whether posts and comments can be reported. It changes every minute, so that no cache
 * answers.
 */
export const reportSettingsFile = (): string =>
  `${envConfig.staticFilesUrl}/app/hot_setting_json/prosecution/community_prosecution_setting_json.json?v=${new Date().getMinutes()}`

declare module '@/common/events' {
  interface AppEvents {
    /** The user has commented on an article or answered a comment. */
    community_comment_refresh: NoPayload
    /** The user has published an article, or deleted one. */
    articlePublished: NoPayload
    articleRemoved: { articleId: ArticleId }
  }
}
