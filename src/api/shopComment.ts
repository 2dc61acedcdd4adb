import { endpoint } from '@/common/endpoint'
import { numbers, rowsOf, textOf, texts } from './answers'

/** A buyer's review of a product. */
export interface ProductComment {
  /** The reviewer's picture; may be empty. */
  Photo: string
  userName: string
  /** Stars, 1 to 5. */
  Score: number
  ReplayDate: string
  Content: string
  /** Pictures, their addresses joined by ","; parts may be empty. */
  Img: string
  /** How many reviews of this kind there are. */
  TotalCount: number
}

/** 0 all, 1 good, 2 medium, 3 bad, 4 with pictures. */
export type CommentType = 0 | 1 | 2 | 3 | 4

export const commentEndpoints = {
  GetComment: endpoint.postShop<
    {
      pid: number
      /** From 1. */
      pageIndex: number
      pageSize: number
      commentType: CommentType
    },
    ProductComment[]
  >('/APIProduct/GetComment', (answer) =>
    rowsOf(answer).map((row) => ({
      ...texts(row, 'Photo', 'userName', 'Content', 'Img'),
      ReplayDate: textOf(row.ReplayDate || row.CreateDate),
      ...numbers(row, 'Score', 'TotalCount'),
    })),
  ),
  AddComment: endpoint.postShop<{
    orderId: string
    pid: number
    content: string
    score: number
    /** Pictures, their addresses joined by ",". */
    img: string
  }>('/APIHome/AddComment'),
  /** Takes Base64 data without the head of a data URL; answers the picture's address. */
  AddReturnedPic: endpoint.postShop<{ picCode: string }, string>('/APIHome/AddReturnedPic', textOf),
}
