/*
 * Answers questions about group chats from the chats kept in the world, and lets counselors rename
 * or describe a group. One helper collects the ids of groups that a set of people share; the other
 * finds a single group for the person asking and refuses if there is none. Member list, group
 * details and both counselor changes go through the second helper, so they share its refusal. The
 * changes are written straight onto the group object that it returns.
 */
import { chatGroup as chatGroupEndpoints } from '@/api/chatGroup'
import { type BbsuserId, type Numeric, numeric, sameId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { refusalCode, refuse } from '../core/refuse'
import { chatsOf, unreadCount } from '../hub/chats'
import type { User } from '../world/users'

/** Group chats of a patient with counselors, and whether two people talk in a group or alone. */
export default function chatGroup({ newApi, world }: LocalServers) {
  // With nobody given, `every` holds for each group and they would all match, so callers pass at
  // least one id. Chats without a group are skipped.
  const groupsWith = (...people: Numeric<BbsuserId>[]) =>
    chatsOf(world).all.flatMap(({ group, members }) =>
      group && people.every((id) => members.includes(id)) ? [group.id] : [],
    )

  // Gives 2 if the two share a group, 1 if they talk alone, and 0 if `docbbsid` is not the
  // counselor of that patient.
  newApi.onGet(chatGroupEndpoints.getChatType, ({ patbbsid, docbbsid }, user) => {
    // Without either id the question is about the person asking, and any group of theirs counts.
    if (!patbbsid && !docbbsid) return groupsWith(user.id).length ? 2 : 1
    const patient = world.users.get(patbbsid)
    if (patient?.role !== '3' || !patient.counselorId || !sameId(patient.counselorId, docbbsid)) return 0
    return groupsWith(patient.id, patient.counselorId).length ? 2 : 1
  })

  // `groupId` may come as text, so it becomes a number for the lookup. The chat found may have no
  // group; refusing here lets callers use `group` unchecked.
  const groupOf = (id: number | string, user: User) => {
    const chat = chatsOf(world).group(Number(id), user.id)
    return { chat, group: chat.group ?? refuse(refusalCode.refused, '群聊不存在') }
  }

  newApi.onGet(chatGroupEndpoints.GetGroupUserList, ({ groupId }, user) =>
    groupOf(groupId, user).chat.members.flatMap((id) => {
      // A member id without a user is dropped, so the answer can be shorter than the member list.
      const member = world.users.get(id)
      return member ? [{ UserId: member.id, Name: member.name, HeadImage: member.avatar, Role: member.role }] : []
    }),
  )
  newApi.onGet(chatGroupEndpoints.GetChatGroupInfo, ({ groupId }, user) => {
    const { id, name, intro, patientId } = groupOf(groupId, user).group
    return { Id: id, GroupName: name, GroupIntro: intro, PatientUserId: patientId }
  })
  newApi.counselors.on(chatGroupEndpoints.UpdateChatGroupName, ({ groupId, groupName }, counselor) => {
    groupOf(groupId, counselor).group.name = groupName
  })
  newApi.counselors.on(chatGroupEndpoints.UpdateChatGroupIntro, ({ groupId, groupIntro }, counselor) => {
    groupOf(groupId, counselor).group.intro = groupIntro
  })
  newApi.onGet(chatGroupEndpoints.GetUserGroupLastMessage, ({ pageIndex, pageSize }, user) => {
    const groups = chatsOf(world).all.flatMap((chat) => {
      // `at(-1)` is undefined for a chat without messages, and such a group is left out until
      // somebody writes.
      const last = chat.messages.at(-1)
      if (!chat.group || !last || !chat.members.includes(user.id)) return []
      return {
        GroupId: chat.group.id,
        GroupName: chat.group.name,
        HeadImage: '',
        UserName: last.FromUserName ?? '',
        Content: last.Content ?? '',
        Type: last.Type,
        LastTime: last.CreateTime,
        UnreadCount: unreadCount([chat], user),
      }
    })
    // Paging comes after the filter, so a page counts just the groups that are shown.
    return pageOf(groups, pageIndex, pageSize)
  })

  // The person asking is added to the patients, which keeps out groups they are not in. An empty
  // list of patients gives each group of theirs.
  newApi.on(chatGroupEndpoints.GetChatGorupByUserId, (patients, user) => groupsWith(...patients.map(numeric), user.id))
}
