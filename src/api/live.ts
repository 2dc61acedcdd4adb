import { endpoint } from '@/common/endpoint'

export interface LiveRoom {
  ID: number
  Name: string
}

/** Live rooms (main API). */
export const liveEndpoints = {
  RoomDetail: endpoint<{ id: number | string }, LiveRoom>('/Live/RoomDetail/2.9.3'),
}
