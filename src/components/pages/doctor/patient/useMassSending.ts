import { onScopeDispose } from 'vue'
import { sendHeart } from '@/common/chatClient'
import type { HubResponse } from '@/common/chatTypes'
import { onEvent } from '@/common/events'
import { RequestFailure, tellFailure } from '@/common/failure'
import * as loading from '@/common/loading'
import * as toast from '@/common/toast'
import { Cancelled } from '@/platform/cancelled'
import { onShow, useScreen } from '@/platform/page'

const patienceMs = 30_000
const unknownOutcome = '没有收到发送结果，请先到消息中核对，不要重复发送'

/**
 * Sends something to many patients over the chat hub. Only the hub's own answer says that it has gone; then the screens of
 * the road close, of which this one is the last, and `sent` hears of it. To be called behind a button, within `useAction`.
 */
export function useMassSending(roadLength: number, sent?: () => void) {
  const screen = useScreen()
  /** Takes the hub's next answer, while one is due. */
  let hear: ((answer: HubResponse) => void) | undefined
  let giveUp = (_: Error): void => {}

  onShow(sendHeart)
  onEvent('responseEvent', (answer) => {
    if (!answer.data) hear?.(answer) // messages of a chat have their number there
  })
  onScopeDispose(() => giveUp(new Cancelled()))

  function finish({ code, msg }: HubResponse): void {
    hear = undefined
    if (code !== 0) throw new RequestFailure('refused', 'The hub has refused a mass message', { code, text: msg })
    sent?.()
    toast.show('发送成功')
    screen.closeRoad(roadLength)
  }

  /** After the user was told that nobody knows. */
  function finishLate(answer: HubResponse): void {
    try {
      finish(answer)
    } catch (failure) {
      tellFailure(failure)
    }
  }

  return async function sendToMany(call: () => Promise<void>): Promise<void> {
    if (!screen.isOpen()) throw new Cancelled() // left while the receivers were being looked up
    loading.show('发送中')
    let patience: ReturnType<typeof setTimeout> | undefined
    const answer = new Promise<HubResponse>((resolve, reject) => {
      hear = resolve
      giveUp = reject
      patience = setTimeout(() => reject(new RequestFailure('unanswered', 'The hub gives no answer')), patienceMs)
    })
    try {
      finish(await Promise.race([answer, call().then(() => answer)]))
    } catch (failure) {
      const kind = failure instanceof RequestFailure ? failure.kind : undefined
      hear = kind === 'unanswered' ? finishLate : undefined
      if (kind === 'unsent') sendHeart() // the next try should find a connection
      if (kind !== 'unanswered') throw failure
      throw new RequestFailure('unanswered', 'The hub gives no answer', { text: unknownOutcome })
    } finally {
      clearTimeout(patience)
      loading.hide()
    }
  }
}
