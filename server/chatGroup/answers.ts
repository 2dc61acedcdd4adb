import { chatGroup as chatGroupEndpoints } from '@/api/chatGroup'
import { type BbsuserId, type Numeric, numeric, sameId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { chatsOf } from '../hub/chats'

/** Where patient and counselor talk. */
export default function chatGroup({ newApi, world }: LocalServers) {
  const groupsWith = (...people: Numeric<BbsuserId>[]) =>
    chatsOf(world).all.flatMap(({ group, members }) =>
      group && people.every((id) => members.includes(id)) ? [group.id] : [],
    )

  newApi.onGet(chatGroupEndpoints.getChatType, ({ patbbsid, docbbsid }, user) => {
    if (!patbbsid && !docbbsid) return groupsWith(user.id).length ? 2 : 1
    const patient = world.users.get(patbbsid)
    if (patient?.role !== '3' || !patient.counselorId || !sameId(patient.counselorId, docbbsid)) return 0
    return groupsWith(patient.id, patient.counselorId).length ? 2 : 1
  })

  newApi.on(chatGroupEndpoints.GetChatGorupByUserId, (patients, user) => groupsWith(...patients.map(numeric), user.id))
}
