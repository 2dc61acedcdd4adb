import { reactive, shallowRef } from 'vue'
import { isAssistant } from '@/api/chatRules'
import type { ChatMessage } from '@/common/chatTypes'
import { events } from '@/common/events'
import { getAccount, getItem, setUserItem } from '@/common/storage'
import * as toast from '@/common/toast'
import { keysFrom } from '@/platform/keyValue'

/**
 * What the user has written in one conversation and no server is known to have. It outlives the screen and the app, until it
 * is accepted or deleted.
 */
export interface Outbox {
  readonly messages: readonly ChatMessage[]
  add(message: ChatMessage): void
  remove(message: ChatMessage): void
  /** After a message has changed. */
  keep(): void
}

export const answerFailed = '网络连接失败，请稍后再试'

const boxes = new Map<string, Outbox>()
let lastTempId = 0

/**
 * The length of the list, unless another send of this phone has that number: the hub's answer names nothing else. Never 0,
 * which some servers answer for what had no number.
 */
export const takeTempId = (length = 0): number => (lastTempId = Math.max(length, lastTempId + 1))

const keyOf = (conversation: string): string => `unsent ${getAccount()} ${conversation}`

export function outboxOf(conversation: string): Outbox {
  const account = getAccount()
  const key = keyOf(conversation)
  const known = boxes.get(key)
  const stored = getItem(key)
  if (known && (stored || known.messages.every(isAssistant))) return known // else a logout has taken what was kept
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
      // Beside an equal one that has failed an accepted message stays: the history has one of the two.
      messages.value = left.every(({ isAccepted }) => isAccepted) ? [] : left
      if (getAccount() !== account) return // a logout has forgotten what he wrote
      const lasting = messages.value.filter((message) => !isAssistant(message))
      setUserItem(key, lasting.length ? lasting : undefined)
    },
  }
  boxes.set(key, box)
  return box
}

/** How the phone names a conversation: by the other one's id, or by the group's. */
export const conversationOf = (id: number | string, isGroup = false): string => (isGroup ? `group ${id}` : String(id))

/** Whether something that the user has written there may not have arrived. */
export const hasUnsent = (conversation: string): boolean =>
  outboxOf(conversation).messages.some((message) => message.MessageStatus === false && !isAssistant(message))

/** How many messages a logout would take that are on their way or have not arrived. */
export function countUnsent(): number {
  const start = keyOf('')
  const messages = keysFrom(start).flatMap((key) => outboxOf(key.slice(start.length)).messages)
  return messages.filter((message) => !message.isAccepted && !isAssistant(message)).length
}

/** Nobody has heard how the sending of these ended. */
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
  if (!data) return // an answer to cards
  for (const box of boxes.values()) {
    const message = box.messages.find(({ TempId }) => TempId === data)
    if (!message) continue
    if (code === 0) Object.assign(message, { MessageStatus: true, isAccepted: true, mayHaveArrived: false })
    else markFailed(message)
    box.keep()
    if (code !== 0 && msg) toast.show(msg)
  }
})
