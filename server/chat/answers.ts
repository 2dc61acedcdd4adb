/*
 * Answers with unread counts and with the counselor a patient is bound to. Counts are worked out
 * from the shared chats at each request, so nothing here needs updating when a message is read.
 */
import { chatEndpoints } from '@/api/chat'
import { bbsuserId, userId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { chatsOf, unreadCount } from '../hub/chats'
import type { User } from '../world/users'

export default function chat({ main, newApi, world }: LocalServers) {
  const unreadOf = (user: User) => unreadCount(chatsOf(world).all, user)

  main.counselors.onGet(chatEndpoints.GetDoctorUnreadCount, (_, counselor) => ({ Count: unreadOf(counselor) }))
  main.patients.onGet(chatEndpoints.GetPatientChatContactList, (_, patient) => ({ UnreadCount: unreadOf(patient) }))

  newApi.patients.onGet(chatEndpoints.getBindConsultantInfo, (_, patient) => {
    const counselor = world.users.counselorOf(patient)
    // A patient without a counselor gets an object of the same shape, with ids made from 0,
    // instead of null.
    return counselor
      ? { id: counselor.userNumber, bbsId: counselor.id, name: counselor.name, hospitalName: counselor.hospital }
      : { id: userId(0), bbsId: bbsuserId(0), name: '', hospitalName: '' }
  })
}
