import { type ChatSender, roleChatEndpoints } from '@/api/chat'
import { SendCard, sendChatRobotText, sendImage, sendSound, sendText } from '@/common/chatClient'
import type { BbsuserId } from '@/common/ids'
import { getNew } from '@/common/request'
import { useChat } from '@/components/pages/chat/useChat'
import { usePeer } from '@/components/pages/chat/usePeer'

/** The conversation with one person. */
export function usePrivateChat(peer: BbsuserId, sender: ChatSender) {
  return useChat({
    ...usePeer(peer),
    sender,
    history: (page) => getNew(roleChatEndpoints().getPrivateChatRecord, { bbsid: peer, ...page }),
    send: {
      text: (text, tempId) => sendText(peer, text, tempId),
      image: (data, tempId) => sendImage(peer, data, tempId),
      sound: (data, seconds, tempId) => sendSound(peer, data, seconds, tempId),
      cards: (cards) => SendCard([peer], cards),
      question: (text, sourceId, tempId) => sendChatRobotText(peer, text, sourceId, tempId),
    },
  })
}
