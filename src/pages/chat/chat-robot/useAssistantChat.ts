import { watch } from 'vue'
import { roleChatEndpoints } from '@/api/chat'
import { sendChatRobotText, sendText } from '@/common/chatClient'
import type { BbsuserId } from '@/common/ids'
import { getNew } from '@/common/request'
import { useChat } from '@/components/pages/chat/useChat'
import { usePeer } from '@/components/pages/chat/usePeer'

/** The conversation with the assistant, who is asked as soon as the hub has taken a question. */
export function useAssistantChat(assistant: BbsuserId) {
  /** Questions that the assistant has not been asked yet, by their `TempId`. */
  const questions = new Map<number, string>()
  const chat = useChat({
    ...usePeer(assistant),
    sender: {},
    history: (page) => getNew(roleChatEndpoints().getAssistantChatRecord, { bbsid: assistant, ...page }),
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
