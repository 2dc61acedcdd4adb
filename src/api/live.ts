import { endpoint } from '@/common/endpoint'
import { recordOf } from './answers'

export interface LiveRoom {
  ID: number
  Name: string
}

/** Live rooms, and the lessons that counselors ask for. */
export const liveEndpoints = {
  RoomDetail: endpoint.post<{ id: number | string }, LiveRoom>('/Live/RoomDetail/2.9.3', recordOf),
  /** `liveat`: year, month and day joined by "-". */
  createLiveReservation: endpoint.postNew<{ title: string; liveat: string }, void>('/MyHome/createLiveReservation'),
}
