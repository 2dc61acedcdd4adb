import { endpoint } from '@/common/endpoint'
import type { UserId } from '@/common/ids'
import { addressOf, idOf, numberOf, type Row, rowOf, rowsOf, withTexts } from './answers'
import { type LiveComment, readComment } from './liveFrames'

/** A counselor's live lesson. */
export interface LiveRoom {
  ID: number | string
  Name: string
  /** The counselor who gives it. */
  UserID: UserId
  /** See `liveState`; anything else counts as not ended. */
  State: number
  /** "PLAY", in capital or small letters, while the lesson can be watched. */
  Stream: string
  /** The address that the player plays. */
  Path: string
  CoverImg: string
  /** A line about its state. */
  StateContent: string
  /** The counselor's picture and name. */
  HeadImage: string
  UserName: string
  /** HTML, which only `RichText` may show. */
  Remark: string
  /** How the broadcasting phone is held. */
  PhoneRotate: string
}

export const liveState = { onAir: 1, ended: 3 } as const

export const isPlayable = ({ Stream }: LiveRoom): boolean => Stream.toUpperCase() === 'PLAY'
export const isOnAir = ({ State }: LiveRoom): boolean => State === liveState.onAir
export const hasEnded = ({ State }: LiveRoom): boolean => State === liveState.ended

const readRoom = (row: Row): LiveRoom => ({
  ...withTexts(
    row,
    'Name',
    'Stream',
    'Path',
    'CoverImg',
    'StateContent',
    'HeadImage',
    'UserName',
    'Remark',
    'PhoneRotate',
  ),
  ID: idOf(row.ID),
  UserID: idOf(row.UserID),
  State: numberOf(row.State) ?? 0,
})

/** Live rooms, and the lessons that counselors ask for. */
export const liveEndpoints = {
  RoomList: endpoint.post<{ pageIndex: number; pageSize: number }, LiveRoom[]>('/Live/RoomList/2.9.3', (answer) =>
    rowsOf(answer).map(readRoom),
  ),
  RoomDetail: endpoint.post<{ id: number | string }, LiveRoom>('/Live/RoomDetail/2.9.3', (answer) =>
    readRoom(rowOf(answer)),
  ),
  /** All comments, in their order. */
  RoomComment: endpoint.post<{ id: number | string; pageIndex: 1; pageSize: 9999 }, LiveComment[]>(
    '/Live/RoomComment/2.9.3',
    (answer) => rowsOf(answer).map(readComment),
  ),
  /** Where the counselor's phone sends its picture. */
  Push: endpoint.post<{ ID: number | string }, { Path: string }>('/Live/Push/2.9.3', (answer) => ({
    Path: addressOf(rowOf(answer).Path),
  })),
  /** `liveat`: year, month and day joined by "-". */
  createLiveReservation: endpoint.postNew<{ title: string; liveat: string }, void>('/MyHome/createLiveReservation'),
}
