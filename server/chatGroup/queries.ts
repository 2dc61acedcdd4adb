/*
 * Makes the parameters with which the chat pages open for a sample user, keyed by page path. The
 * two group pages start from the first group chat that has the user as a member and reshape it for
 * the page. Without a user or a group they give undefined.
 */
import { bbsuserId } from '@/common/ids'
import { counselorSees } from '../control/counselorSees'
import type { SampleQueries } from '../control/screenAnswers'
import { chatsOf } from '../hub/chats'
import type { User } from '../world/users'
import type { World } from '../world/world'

const groupOf = (user: User | undefined, world: World) =>
  user && chatsOf(world).all.find(({ group, members }) => group && members.includes(user.id))

const queries: SampleQueries = {
  '/pages/chat/chat-group/chat-group': (user, world) => {
    const id = groupOf(user, world)?.group?.id
    // The test is for undefined and not for a falsy id, so an id of 0 would still count.
    return id === undefined ? undefined : { id, SenderId: id, SenderType: 2 }
  },
  '/pages/chat/chat-group-user/chat-group-user': (user, world) => {
    const chat = groupOf(user, world)
    if (!chat?.group) return undefined
    const { id, name, intro, patientId } = chat.group
    return {
      userInfo: chat.members.map((member) => {
        // Unlike the member list in `answers.ts`, a member without a user stays in the list, with
        // empty texts.
        const { name: Name = '', avatar: HeadImage = '', role: Role = '' } = world.users.get(member) ?? {}
        return { UserId: bbsuserId(member), Name, HeadImage, Role }
      }),
      groupInfo: { Id: id, GroupName: name, GroupIntro: intro, PatientUserId: patientId },
    }
  },
  '/pages/chat/chat-doctor-list/chat-doctor-list': counselorSees(({ id }) => ({ patbbsid: id })),
  '/pages/notify/notify-chat': (user) => user && { type: user.role === '1' ? 1 : 2 },
}
export default queries
