import { type ChatSender, roleChatEndpoints } from '@/api/chat'
import { isPrivate } from '@/api/chatRules'
import { SendCard, sendChatRobotText, sendImage, sendSound, sendText } from '@/common/chatClient'
import { type BbsuserId, sameId } from '@/common/ids'
import { getNew } from '@/common/request'
import { useChat } from '@/components/pages/chat/useChat'
import { historyPageSize } from '@/components/pages/chat/useChatHistory'
import { useHeadImages } from '@/components/pages/chat/useHeadImages'

/** The conversation with one person. */
export function usePrivateChat(peer: BbsuserId, sender: ChatSender) {
  const pictures = useHeadImages(peer)
  return useChat({
    sender,
    hasState: Number(peer) > 0,
    history: (time) => getNew(roleChatEndpoints().getPrivateChatRecord, { bbsid: peer, size: historyPageSize, time }),
    takes: (message) => isPrivate(message) && sameId(message.FromUserId, peer),
    takesPiece: ({ FromUserId }) => !sameId(FromUserId, peer),
    own: () => ({ FromUserHeadImg: pictures.own, ToUserId: peer }),
    received: () => ({ FromUserHeadImg: pictures.peer }),
    send: {
      text: (text, tempId) => sendText(peer, text, tempId),
      image: (data, tempId) => sendImage(peer, data, tempId),
      sound: (data, seconds, tempId) => sendSound(peer, data, seconds, tempId),
      cards: (cards) => SendCard([peer], cards),
      question: (text, sourceId, tempId) => sendChatRobotText(peer, text, sourceId, tempId),
    },
  })
}
