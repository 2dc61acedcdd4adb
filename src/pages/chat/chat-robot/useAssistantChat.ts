import { watch } from 'vue'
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
  /** What still has to be put to the assistant, by its `TempId`. */
  const questions = new Map<number, string>()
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
        questions.set(tempId, text)
        await sendText(assistant, text, tempId)
        const isRefused = chat.messageList.some((item) => item.TempId === tempId && item.MessageStatus === false)
        if (!isRefused) ask(tempId)
      },
      question: (text, sourceId, tempId) => sendChatRobotText(assistant, text, sourceId, tempId),
    },
  })

  function ask(tempId: number): void {
    const question = questions.get(tempId)
    if (question !== undefined && questions.delete(tempId)) void chat.ask(question, 0)
  }

  // The hub may have a question though its confirmation was lost.
  watch(
    () => chat.messageList.flatMap(({ Id, TempId }) => (Id && TempId !== undefined ? [TempId] : [])),
    (arrived) => arrived.forEach(ask),
  )
  return chat
}
