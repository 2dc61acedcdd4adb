import { endpoint } from '@/common/endpoint'

/** A patient's counselor; the ids are 0 while none is bound. */
export interface BoundConsultant {
  id: number
  /** Community user id, which is also the chat id. */
  bbsId: number
  name: string
  hospitalName: string
}

/** Private chats. */
export const chatEndpoints = {
  getBindConsultantInfo: endpoint.getNew<void, BoundConsultant>('/UserChat/getBindConsultantInfo'),
}
