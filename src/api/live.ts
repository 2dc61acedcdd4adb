import { endpoint } from '@/common/endpoint'

export interface LiveRoom {
  ID: number
  Name: string
}

/** Live rooms. */
export const liveEndpoints = {
  RoomDetail: endpoint.post<{ id: number | string }, LiveRoom>('/Live/RoomDetail/2.9.3'),
}
