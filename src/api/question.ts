import { endpoint } from '@/common/endpoint'
import type { BbsuserId } from '@/common/ids'
import { addressOf, idOf, innerRowsOf, isYes, numbers, type Row, rowOf, rowsOf, textOf, withTexts } from './answers'

/** Pushes and addresses write it as a text. */
export type QuestionId = number | string

/** A question in a list. */
export interface QuestionItem {
  articleId: QuestionId
  title: string
  content: string
  headImg: string
  name: string
  /** "yyyy-MM-dd hh:mm:ss" */
  articleDate: string
  /** The address of one picture, or empty. */
  imgs: string
  browseNumber: number
  /** How many answers there are. */
  commentNumber: number
  /** What a good answer earns, in 禾点; 0 for none. */
  rewardIntegral: number
  isAdopt: boolean
}

interface QuestionDetail {
  title: string
  content: string
  headImg: string
  name: string
  articleDate: string
  imgs: string[]
  commentNumber: number
  isCollection: boolean
  /** Who has asked. */
  authorId: BbsuserId
  isAdopt: boolean
}

/** An answer, or a reply to one. */
interface Said {
  commentId: number
  /** The answer below which a reply stands; 0 for the answer itself. */
  rootCommentid: number
  commentUserName: string
  content: string
}

export interface Answer extends Said {
  commentUserHeadimg: string
  contentTime: string
  isAdopt: boolean
  isPraise: boolean
  praiseNumber: number
}

export interface QuestionReply extends Said {
  /** The name of the person to whom the reply is addressed; empty if it is for the answer itself. */
  replyUserName: string
}

export interface QuestionAnswer {
  comment: Answer
  /** The first replies. */
  commentReply: QuestionReply[]
  commentReplyTotal: number
}

/** What a question may offer for a good answer, in 禾点. */
export const rewards = [0, 5, 10, 15, 20] as const
export type Reward = (typeof rewards)[number]

const readQuestions = (answer: unknown): QuestionItem[] =>
  rowsOf(answer).map((row) => ({
    ...withTexts(row, 'title', 'content', 'headImg', 'name', 'articleDate', 'imgs'),
    articleId: idOf(row.articleId),
    ...numbers(row, 'browseNumber', 'commentNumber', 'rewardIntegral'),
    isAdopt: isYes(row.isAdopt),
  }))

function readQuestion(answer: unknown): QuestionDetail {
  const row = rowOf(answer)
  return {
    ...withTexts(row, 'title', 'content', 'headImg', 'name', 'articleDate'),
    imgs: [row.imgs].flat().map(textOf).filter(Boolean),
    ...numbers(row, 'commentNumber'),
    authorId: idOf(row.authorId),
    isCollection: isYes(row.isCollection),
    isAdopt: isYes(row.isAdopt),
  }
}

const readReply = (row: Row): QuestionReply => ({
  ...withTexts(row, 'commentUserName', 'replyUserName', 'content'),
  ...numbers(row, 'commentId', 'rootCommentid'),
})

function readAnswer(given: unknown): Answer {
  const row = rowOf(given)
  return {
    ...withTexts(row, 'commentUserName', 'commentUserHeadimg', 'contentTime', 'content'),
    ...numbers(row, 'commentId', 'rootCommentid', 'praiseNumber'),
    isAdopt: isYes(row.isAdopt),
    isPraise: isYes(row.isPraise),
  }
}

const readAnswers = (answer: unknown): QuestionAnswer[] =>
  rowsOf(answer)
    .filter(({ comment }) => comment)
    .map((row) => ({
      comment: readAnswer(row.comment),
      commentReply: innerRowsOf(row.commentReply).map(readReply),
      ...numbers(row, 'commentReplyTotal'),
    }))

interface ByPage {
  /** From 1. */
  page: number
  pagesize: number
}

interface OfAnswer {
  articleId: string
  commentId: number
}

/**
 * Questions and their answers. `setCommentPraiseState` and `setCollectionState` switch between yes and no, so a request
 * that is sent twice undoes itself.
 */
export const questionEndpoints = {
  /** `loadtime` is when the first page was loaded. All pages carry it, so that newer questions do not shift them. */
  questionlist: endpoint.getNew<ByPage & { search: ''; loadtime: string }, QuestionItem[]>(
    '/ZhiDao/questionlist',
    readQuestions,
  ),
  questionDetail: endpoint.getNew<{ id: QuestionId }, QuestionDetail>('/ZhiDao/questionDetail', readQuestion),
  /** The server decides how many answers make a page. */
  questionCommentlist: endpoint.getNew<{ articleId: QuestionId; page: number }, QuestionAnswer[]>(
    '/ZhiDao/questionCommentlist',
    readAnswers,
  ),
  /** All replies to one answer. */
  questionCommentReplylist: endpoint.getNew<{ articleId: QuestionId; commentId: number }, QuestionReply[]>(
    '/ZhiDao/questionCommentReplylist',
    (answer) => rowsOf(answer).map(readReply),
  ),
  /** `commentId` is what is answered, 0 for the question. */
  createComment: endpoint.postNew<OfAnswer & { rootCommentId: number; content: string }, void>('/ZhiDao/createComment'),
  setCommentPraiseState: endpoint.postNew<OfAnswer, void>('/ZhiDao/setCommentPraiseState'),
  setCollectionState: endpoint.postNew<{ articleId: string }, void>('/ZhiDao/setCollectionState'),
  /** Gives the reward to this answer. Nobody can undo that. */
  setAcceptComment: endpoint.postNew<OfAnswer, void>('/ZhiDao/setAcceptComment'),
  createQuestion: endpoint.postNew<{ title: string; content: string; score: Reward; imgs: string[] }, void>(
    '/ZhiDao/createQuestion',
  ),
  /** Takes a picture as a data URL and gives its address. */
  updateImg: endpoint.postNew<{ picCode: string }, string>('/ZhiDao/updateImg', addressOf),
  myquestionlist: endpoint.getNew<ByPage, QuestionItem[]>('/ZhiDao/myquestionlist', readQuestions),
  myCollectionquestionlist: endpoint.getNew<ByPage, QuestionItem[]>('/ZhiDao/myCollectionquestionlist', readQuestions),
}

declare module '@/common/events' {
  interface AppEvents {
    /** The user has asked, answered, adopted or collected. */
    questionChange: NoPayload
  }
}
