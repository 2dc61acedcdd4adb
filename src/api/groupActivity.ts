import { endpoint } from '@/common/endpoint'
import { innerRowsOf, numberOf, numbers, type Row, rowsOf, texts } from './answers'
import { type NewGroupOrder, readOrderNumber } from './checkout'
import type { Yuan } from './priceUtil'
import {
  type ProductSku,
  type ProductTerms,
  type ProductText,
  readProductTerms,
  readProductText,
  readSku,
} from './product'

/** A product that several buyers get cheaper together. */
interface GroupActivity extends Omit<ProductText, 'Title'>, ProductTerms {
  /** The id of the activity. */
  ID: number
  /** The id of the product. */
  ProId: number
  GroupTitle: string
  ProductName: string
  /** The price for a single buyer, and for one in a group. */
  Cash: Yuan
  GroupPrice: Yuan
  ProBigImg: string
  StockNum: number
  BuyCount: number
  /** The most pieces of one order; 0 for no limit. */
  BuyNum: number
}

/** An activity in the list of them all. */
interface GroupActivityRow {
  ID: number
  Title: string
  GroupPrice: Yuan
  /** How many buyers make a group. */
  JoinNumber: number
  ProBigImg: string
}

interface GroupMember {
  UserId: number
  Photo: string
  Name: string
}

/** A group that still waits for members, as the shop sends it. */
interface GroupRow {
  GroupFoundId: number
  UserId: number
  /** When it closes, as a date text. */
  EndDate: string
  /** How many members are missing. */
  RemainNum: number
  /** The members as a JSON text. */
  FollowPhoto: string
  /** The present user's id, as the shop knows it. */
  LoginUserId: number
}
export interface GroupFound extends Omit<GroupRow, 'FollowPhoto'> {
  FollowPhoto: GroupMember[]
}

function membersOf(text: string): GroupMember[] {
  try {
    return innerRowsOf(JSON.parse(text)).map((row) => ({ ...numbers(row, 'UserId'), ...texts(row, 'Photo', 'Name') }))
  } catch {
    return [] // then the group is shown without its members' pictures
  }
}

export const readGroup = (row: GroupRow): GroupFound => ({ ...row, FollowPhoto: membersOf(row.FollowPhoto) })

const readGroupRow = (row: Row): GroupRow => ({
  ...numbers(row, 'GroupFoundId', 'UserId', 'RemainNum', 'LoginUserId'),
  ...texts(row, 'EndDate', 'FollowPhoto'),
})

export const groupActivityEndpoints = {
  GetGroupFoundList: endpoint.postShop<{ groupActivityId: number }, GroupRow[]>(
    '/APIGroupFound/GetGroupFoundList',
    (answer) => rowsOf(answer).map(readGroupRow),
  ),
  /** Only the first record counts. */
  GetGroupActivity: endpoint.postShop<{ groupActivityId: number }, GroupActivity[]>(
    '/APIGroupActivity/GetGroupActivity',
    (answer) =>
      rowsOf(answer).map((row) => ({
        ...readProductText(row),
        ...readProductTerms(row),
        ...numbers(row, 'ID', 'ProId', 'StockNum', 'BuyCount', 'BuyNum'),
        ...texts(row, 'GroupTitle', 'ProductName', 'Cash', 'GroupPrice', 'ProBigImg'),
      })),
  ),
  GetGroupSKU: endpoint.postShop<{ groupActivityId: number }, ProductSku>('/APIGroupActivity/GetGroupSKU', readSku),
  CreateGroupOrder: endpoint.postShop<NewGroupOrder, string>('/APIGroupActivity/CreateGroupOrder', readOrderNumber),
}

export const groupFoundEndpoints = {
  GetGroupActivityList: endpoint.postShop<void, GroupActivityRow[]>(
    '/APIGroupActivity/GetGroupActivityList',
    (answer) =>
      rowsOf(answer).map((row) => ({
        ...numbers(row, 'ID', 'JoinNumber'),
        ...texts(row, 'Title', 'GroupPrice', 'ProBigImg'),
      })),
  ),
  /** The group can still be joined while the first record says 1. */
  GetGroupFoundComplete: endpoint.postShop<{ groupFoundId: number; userId: number }, { GroupActivityStatus: number }[]>(
    '/APIGroupFound/GetGroupFoundComplete',
    (answer) => rowsOf(answer).map((row) => ({ GroupActivityStatus: numberOf(row.GroupActivityStatus) ?? -1 })),
  ),
}
