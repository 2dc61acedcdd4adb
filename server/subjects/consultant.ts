/*
 * Tells a patient who the counselor is, and tells either side which group chats they share.
 */
import { chatEndpoints } from '@/api/chat'
import { chatGroup } from '@/api/chatGroup'
import { chatsOf } from '../hub/chats'
import type { LocalServers } from '../localServers'

/** Who a patient's counselor is, and where the two chat. */
export function consultant({ newApi, world }: LocalServers) {
  // Finds the groups in which all these people are members; others may be in them too. Chats
  // without a group are skipped.
  const groupsWith = (...people: number[]) =>
    chatsOf(world).all.flatMap(({ group, members }) =>
      group && people.every((id) => members.includes(id)) ? [group.id] : [],
    )

  newApi.patients.onGet(chatEndpoints.getBindConsultantInfo, (_, patient) => {
    const counselor = world.users.counselorOf(patient)
    // Without a counselor the fields are 0 and empty, not null.
    return counselor
      ? { id: counselor.userNumber, bbsId: counselor.id, name: counselor.name, hospitalName: counselor.hospital }
      : { id: 0, bbsId: 0, name: '', hospitalName: '' }
  })

  newApi.onGet(chatGroup.getChatType, ({ patbbsid, docbbsid }) => {
    const patient = world.users.get(Number(patbbsid))
    // The ids are converted with Number before comparing. 0 means that these two are not patient
    // and counselor, 1 that they are but share no group, and 2 that they have at least one.
    if (patient?.role !== '3' || patient.counselorId !== Number(docbbsid)) return 0
    return groupsWith(patient.id, Number(docbbsid)).length ? 2 : 1
  })

  // The caller is always added, so the answer holds only groups to which the caller belongs.
  newApi.on(chatGroup.GetChatGorupByUserId, (patients, user) => groupsWith(...patients, user.id))
}
