/*
 * Supplies the part of `ChatOptions` that follows from the other side's id alone; the caller adds
 * the rest, such as `sender` and `history`. Both pictures are requested at once and independently,
 * and a failed request leaves its picture empty.
 */
import { reactive } from 'vue'
import { chatDetail } from '@/api/chat'
import { isPrivate } from '@/api/chatRules'
import type { ChatMessage } from '@/common/chatTypes'
import { type BbsuserId, sameId } from '@/common/ids'
import { post } from '@/common/request'
import { getbbsUserId } from '@/common/storage'
import { conversationOf } from './outbox'
import type { ChatOptions } from './useChat'

/** What conversations with one person and with the assistant have in common. */
export function usePeer(peer: BbsuserId) {
  /** Empty until they are loaded. */
  const pictures = reactive({ own: '', peer: '' })
  const isPeer = ({ FromUserId }: ChatMessage): boolean => sameId(FromUserId, peer)

  function getUserHeadImage(side: keyof typeof pictures, bbsuserid: BbsuserId): void {
    post(chatDetail.GetUserHeadImageByBbsUserId, { bbsuserid }, { quiet: true }).then(
      (address) => (pictures[side] = address),
      (error: unknown) => console.log('head picture', error),
    )
  }

  getUserHeadImage('own', getbbsUserId())
  getUserHeadImage('peer', peer)

  return {
    conversation: conversationOf(peer),
    hasState: Number(peer) > 0,
    takes: (message) => isPrivate(message) && isPeer(message),
    // Lets through whatever the peer did not write; `useChat` then appends a piece only to the
    // unfinished answer with the same `TempId`.
    takesPiece: (piece) => !isPeer(piece),
    // A function, so each new message gets the picture known by then. Messages made earlier keep
    // the empty one.
    own: () => ({ FromUserHeadImg: pictures.own, ToUserId: peer }),
    received: () => ({ FromUserHeadImg: pictures.peer }),
  } satisfies Partial<ChatOptions>
}
