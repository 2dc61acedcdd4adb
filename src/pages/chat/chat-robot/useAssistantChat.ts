import { roleChatEndpoints } from '@/api/chat'
import { isPrivate } from '@/api/chatRules'
import { sendChatRobotText, sendText } from '@/common/chatClient'
import { type BbsuserId, sameId } from '@/common/ids'
import { getNew } from '@/common/request'
import { useChat } from '@/components/pages/chat/useChat'
import { historyPageSize } from '@/components/pages/chat/useChatHistory'
import { useHeadImages } from '@/components/pages/chat/useHeadImages'

/** The conversation with the assistant, who is asked as soon as the hub has taken a question. */
export function useAssistantChat(assistant: BbsuserId) {
  const pictures = useHeadImages(assistant)
  const chat = useChat({
    sender: {},
    hasState: Number(assistant) > 0,
    history: (time) =>
      getNew(roleChatEndpoints().getAssistantChatRecord, { bbsid: assistant, size: historyPageSize, time }),
    takes: (message) => isPrivate(message) && sameId(message.FromUserId, assistant),
    takesPiece: ({ FromUserId }) => !sameId(FromUserId, assistant),
    own: () => ({ FromUserHeadImg: pictures.own, ToUserId: assistant }),
    received: () => ({ FromUserHeadImg: pictures.peer }),
    send: {
      async text(text, tempId) {
        await sendText(assistant, text, tempId)
        void chat.ask(text, 0)
      },
      question: (text, sourceId, tempId) => sendChatRobotText(assistant, text, sourceId, tempId),
    },
  })
  return chat
}
