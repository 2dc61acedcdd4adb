import { endpoint } from '@/common/endpoint'
import type { BbsuserId, UserId } from '@/common/ids'

/** A patient's counselor; the ids are 0 while none is bound. */
export interface BoundConsultant {
  /** User number. */
  id: UserId
  /** Community user id, which is also the chat id. */
  bbsId: BbsuserId
  name: string
  hospitalName: string
}

/** Private chats. */
export const chatEndpoints = {
  getBindConsultantInfo: endpoint.getNew<void, BoundConsultant>('/UserChat/getBindConsultantInfo'),
  /** Conversations with something unread: a counselor's, then a patient's. */
  GetDoctorUnreadCount: endpoint.get<void, { Count: number }>('/UserChat/GetDoctorUnreadCount/2.9.3'),
  GetPatientChatContactList: endpoint.get<void, { UnreadCount: number }>('/UserChat/GetPatientChatContactList/2.9.3'),
}
