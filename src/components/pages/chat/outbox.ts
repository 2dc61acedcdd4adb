import { reactive, shallowRef } from 'vue'
import { isAssistant } from '@/api/chatRules'
import type { ChatMessage } from '@/common/chatTypes'
import { events } from '@/common/events'
import { getAccount, getItem, setUserItem } from '@/common/storage'
import * as toast from '@/common/toast'
import { keysFrom } from '@/platform/keyValue'

/**
 * The messages that the user has written in one conversation and that the server may not have. They are kept when the
 * screen or the app closes, until they are accepted or deleted.
 */
export interface Outbox {
  readonly messages: readonly ChatMessage[]
  add(message: ChatMessage): void
  remove(message: ChatMessage): void
  /** Call it after a message has changed. */
  keep(): void
}

export const answerFailed = '网络连接失败，请稍后再试'

const boxes = new Map<string, Outbox>()
let lastTempId = 0

/**
 * A number for a new message, by which the hub's answer names it. It is the length of the list, or more if this phone
 * has used that number already. Never 0: some servers answer 0 for a message without a number.
 */
export const takeTempId = (length = 0): number => (lastTempId = Math.max(length, lastTempId + 1))

const keyOf = (conversation: string): string => `unsent ${getAccount()} ${conversation}`

export function outboxOf(conversation: string): Outbox {
  const account = getAccount()
  const key = keyOf(conversation)
  const known = boxes.get(key)
  const stored = getItem(key)
  if (known && (stored || known.messages.every(isAssistant))) return known // else a logout has deleted the stored ones
  const messages = shallowRef(restore(stored))

  const box: Outbox = {
    get messages() {
      return messages.value
    },
    add(message) {
      messages.value = [...messages.value, message]
      box.keep()
    },
    remove(message) {
      messages.value = messages.value.filter((other) => other !== message)
      box.keep()
    },
    keep() {
      const left = messages.value.filter(({ Id }) => !Id)
      // Accepted messages stay as long as others have not arrived. Else the history's copy of an accepted text could be
      // taken for an equal text that has failed.
      messages.value = left.every(({ isAccepted }) => isAccepted) ? [] : left
      if (getAccount() !== account) return // a logout deletes what the user wrote
      const lasting = messages.value.filter((message) => !isAssistant(message))
      setUserItem(key, lasting.length ? lasting : undefined)
    },
  }
  boxes.set(key, box)
  return box
}

/** The name of a conversation on this phone: the id of the other person, or of the group. */
export const conversationOf = (id: number | string, isGroup = false): string => (isGroup ? `group ${id}` : String(id))

/** Whether a message that the user has written there may not have arrived. */
export const hasUnsent = (conversation: string): boolean =>
  outboxOf(conversation).messages.some((message) => message.MessageStatus === false && !isAssistant(message))

/** The number of messages that a logout would delete before they have arrived. */
export function countUnsent(): number {
  const start = keyOf('')
  const messages = keysFrom(start).flatMap((key) => outboxOf(key.slice(start.length)).messages)
  return messages.filter((message) => !message.isAccepted && !isAssistant(message)).length
}

/** The stored messages. If one was under way when the app ended, it may or may not have arrived. */
function restore(stored: unknown): ChatMessage[] {
  return (Array.isArray(stored) ? (stored as ChatMessage[]) : []).map((message) => {
    const mayHaveArrived = message.MessageStatus || message.mayHaveArrived
    return reactive({
      ...message,
      isUnderWay: false,
      TempId: takeTempId(),
      ...(!message.isAccepted && { MessageStatus: false, mayHaveArrived }),
    })
  })
}

export function markFailed(message: ChatMessage): void {
  Object.assign(message, { MessageStatus: false, isAccepted: false })
  if (isAssistant(message)) Object.assign(message, { IsLoading: false, Content: answerFailed })
}

events.on('responseEvent', ({ code, msg, data }) => {
  if (!data) return // the answer to cards names no message
  for (const box of boxes.values()) {
    const message = box.messages.find(({ TempId }) => TempId === data)
    if (!message) continue
    if (code === 0) Object.assign(message, { MessageStatus: true, isAccepted: true, mayHaveArrived: false })
    else markFailed(message)
    box.keep()
    if (code !== 0 && msg) toast.show(msg)
  }
})
