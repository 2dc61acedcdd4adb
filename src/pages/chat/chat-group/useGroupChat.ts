import { computed } from 'vue'
import { type ChatSender, roleChatEndpoints } from '@/api/chat'
import { chatGroup } from '@/api/chatGroup'
import { isAssistant, isOfGroup, isPrivate } from '@/api/chatRules'
import { nameWithRemark } from '@/api/patientRemark'
import { SendGroupCard, sendGroupImage, sendGroupRobotText, sendGroupSound, sendGroupText } from '@/common/chatClient'
import type { ChatMessage } from '@/common/chatTypes'
import { sameId } from '@/common/ids'
import { getNew } from '@/common/request'
import { getbbsUserId } from '@/common/storage'
import { conversationOf } from '@/components/pages/chat/outbox'
import { useChat } from '@/components/pages/chat/useChat'
import { useLoaded } from '@/mixin/useLoaded'

/** The conversation of a group: its patient, the counselors and the assistant. */
export function useGroupChat(groupId: number | string, sender: ChatSender) {
  const members = useLoaded(() => getNew(chatGroup.GetGroupUserList, { groupId }), { renewed: true })
  const info = useLoaded(() => getNew(chatGroup.GetChatGroupInfo, { groupId }), { renewed: true })
  const names = computed(() => new Map(members.data?.map(({ UserId, Name }) => [String(UserId), Name])))

  const isHere = (message: ChatMessage): boolean => !isPrivate(message) && isOfGroup(message, groupId)
  const ownPicture = (): string | undefined =>
    members.data?.find(({ UserId }) => sameId(UserId, getbbsUserId()))?.HeadImage

  const chat = useChat({
    conversation: conversationOf(groupId, true),
    sender,
    history: (page) => getNew(roleChatEndpoints().getChatGroupRecord, { groupid: groupId, ...page }),
    takes: (message) => isHere(message) && !isAssistant(message),
    takesPiece: isHere,
    own: () => ({ ChatType: 2, FromUserAvatar: ownPicture() }),
    send: {
      text: (text, tempId) => sendGroupText([groupId], text, tempId),
      image: (data, tempId) => sendGroupImage([groupId], data, tempId),
      sound: (data, seconds, tempId) => sendGroupSound([groupId], data, seconds, tempId),
      cards: (cards) => SendGroupCard([groupId], cards),
      question: (text, sourceId, tempId) => sendGroupRobotText([groupId], text, sourceId, tempId),
    },
  })

  function nameOf(message: ChatMessage): string {
    if (isAssistant(message)) return '沃岚糖小帆智能助手'
    const { FromUserId, FromUserName = '', FromUserRemark } = message
    if (sameId(FromUserId, getbbsUserId())) return names.value.get(String(FromUserId)) ?? ''
    return nameWithRemark(FromUserRemark, FromUserName)
  }

  return { chat, members, info, nameOf }
}
