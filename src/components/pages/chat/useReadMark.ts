import { type ChatSender, roleChatEndpoints } from '@/api/chat'
import type { ChatMessage } from '@/common/chatTypes'
import { events } from '@/common/events'
import type { BbsuserId } from '@/common/ids'
import { postNew } from '@/common/request'
import { leaveUncounted, updateChatBadge } from '@/mixin/chatBadge'

/** Tells the server that the user has read the conversation. It does so only while `isSeen`. */
export function useReadMark(sender: ChatSender, isSeen: () => boolean, hasState: boolean) {
  /** The server counts messages here as unread, or may do so. */
  let isUnread = hasState
  /** The badge of the message tab may count it, too. */
  let isOnBadge = hasState

  async function setReadMessage(): Promise<void> {
    if (!isUnread || !isSeen()) return
    isUnread = false
    const { SenderId: senderId, SenderType: chatType } = sender
    try {
      await postNew(roleChatEndpoints().readMessage, { chatType, senderId }, { quiet: true })
      events.emit('chatRead', sender)
      if (chatType === 1) events.emit('patientRead', { BbsuserId: senderId as BbsuserId, NotReadMessage: 0 })
      if (isOnBadge) void updateChatBadge()
      isOnBadge = false
    } catch (error) {
      isUnread = true // tried again at the next call
      console.log('readMessage', error)
    }
  }

  return {
    setReadMessage,
    /** A message has come. */
    hear(message: ChatMessage): void {
      isUnread = true
      if (isSeen()) leaveUncounted(message)
      else isOnBadge = true
      void setReadMessage()
    },
    /** Messages have come without a notice to this phone. */
    catchUp(): void {
      isUnread = isOnBadge = hasState
    },
  }
}
