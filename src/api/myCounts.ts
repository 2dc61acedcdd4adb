import { endpoint } from '@/common/endpoint'
import { isSet, isYes, numbers, recordOf, recordsOf, type Row, rowsOf, texts } from './answers'

/** A counter on the 我的 tab. */
export interface IconState {
  id: number
  /** Names the cell of the grid. */
  key: string
  count: number
  /** A red dot. */
  remind: boolean
  /** False hides the cell. */
  show?: boolean
}

/** A counter of the 我的 tab that the shop sends. */
export interface ShopIconState {
  key: string
  count: number
  /** A red dot. */
  read: 'true' | 'false'
}

export interface CommunityCounts {
  followAuthor: number
  fan: number
  articlePraise: number
  articleBrowse: number
}

const readIcon = (row: Row): IconState => ({
  ...texts(row, 'key'),
  ...numbers(row, 'id', 'count'),
  remind: isYes(row.remind),
  show: isSet(row.show ?? true),
})

/** The counters of the 我的 tab. */
export const myCountEndpoints = {
  getIconState: endpoint.getNew<void, IconState[]>('/MyHome/getIconState', (answer) => rowsOf(answer).map(readIcon)),
  /** Takes the red dot of an `IconState` away. */
  setIconState: endpoint.postNew<{ id: number }, void>('/MyHome/setIconState'),
  CountOrderAll: endpoint.getShop<void, ShopIconState[]>('/APIHome/CountOrderAll', recordsOf),
  getCommunityCount: endpoint.getNew<void, CommunityCounts>('/MyHome/getCommunityCount', recordOf),
}
