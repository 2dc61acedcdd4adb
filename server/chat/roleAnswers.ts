/*
 * Answers both roles' requests about chat records, read marks and whether a conversation is open.
 * The same handlers are registered twice, once for each role's endpoints and callers, so a change
 * to one applies to both. They share the world's chats and look them up with the caller's own id.
 */
import { chatDetail, type ChatSender, consultantChatEndpoints, patientChatEndpoints } from '@/api/chat'
import { bbsuserId, numeric, sameId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { assistantId, type Chat, chatsOf, messagesBefore } from '../hub/chats'
import type { User } from '../world/users'

/** What both roles ask about their conversations, each under its own path. */
export default function roleChats({ main, newApi, world }: LocalServers) {
  const chats = chatsOf(world)

  // Type 2 means a group, found by its number. Otherwise the sender is a person, and an id of 0 or
  // none gives no chat.
  function chatOf(user: User, { SenderId = 0, SenderType }: ChatSender): Chat | undefined {
    if (Number(SenderType) === 2) return chats.group(Number(SenderId), user.id)
    return Number(SenderId) ? chats.between(user.id, numeric(SenderId as Chat['members'][number])) : undefined
  }

  /** Patients may write only to their present counselor, counselors only to their present patients. */
  function isOpen(user: User, sender: string, kind: string): boolean {
    // Groups, and conversations without a numeric sender id, count as open.
    if (kind === '2' || !Number(sender)) return true
    const peer = world.users.get(bbsuserId(sender))
    // Puts the two people in the order patient, counselor, whichever of them asks. If a counselor
    // asks about another counselor, the role check below fails and the chat is closed.
    const [patient, counselor] = user.role === '3' ? [user, peer] : [peer, user]
    return patient?.role === '3' && sameId(patient.counselorId, counselor?.id)
  }

  for (const [endpoints, callers] of [
    [consultantChatEndpoints, newApi.counselors],
    [patientChatEndpoints, newApi.patients],
  ] as const) {
    callers.on(endpoints.readMessage, ({ chatType, senderId }, user) => {
      // Marks the chat as read for this user alone; where there is no chat, nothing happens.
      chatOf(user, { SenderId: senderId, SenderType: chatType })?.unreadBy.delete(user.id)
    })
    callers.onGet(endpoints.getChatState, ({ senderid, sendertype }, user) => {
      const state = isOpen(user, senderid ?? '', sendertype ?? '')
      return { state, msg: state ? '' : '您与对方已解除绑定，不能继续发送消息' }
    })
    callers.onGet(endpoints.getPrivateChatRecord, ({ bbsid, size, time }, user) =>
      messagesBefore(chats.between(user.id, numeric(bbsid)), time, Number(size)),
    )
    callers.onGet(endpoints.getChatGroupRecord, ({ groupid, size, time }, user) =>
      messagesBefore(chats.group(Number(groupid), user.id), time, Number(size)),
    )
    callers.onGet(endpoints.getAssistantChatRecord, ({ size, time }, user) =>
      messagesBefore(chats.withAssistant(user.id), time, Number(size)),
    )
  }

  main.on(chatDetail.GetUserHeadImageByBbsUserId, ({ bbsuserid }) => {
    // The assistant is answered before the user lookup, which ends in a refusal when it finds no
    // picture.
    if (sameId(bbsuserid, assistantId)) return ''
    return world.users.get(bbsuserid)?.avatar ?? refuse(refusalCode.refused, '用户不存在')
  })
}
