import { onScopeDispose } from 'vue'
import { untilAccepted } from '@/common/chatAnswers'
import { sendHeart } from '@/common/chatClient'
import { mayBeDone, RequestFailure, tellFailure } from '@/common/failure'
import * as loading from '@/common/loading'
import * as toast from '@/common/toast'
import { Cancelled } from '@/platform/cancelled'
import { onShow, useScreen } from '@/platform/page'

const unknownOutcome = '没有收到发送结果，请先到消息中核对，不要重复发送'

/**
 * Sends something to many patients over the chat hub. Only the hub's own answer says that it has gone; then the screens of
 * the road close, of which this one is the last, and `sent` hears of it. To be called behind a button, within `useAction`.
 */
export function useMassSending(roadLength: number, sent?: () => void) {
  const screen = useScreen()
  let leave = (_: Cancelled): void => {}

  onShow(sendHeart)
  onScopeDispose(() => leave(new Cancelled()))

  function finish(): void {
    sent?.()
    toast.show('发送成功')
    screen.closeRoad(roadLength)
  }

  return async function sendToMany(call: () => Promise<void>): Promise<void> {
    if (!screen.isOpen()) throw new Cancelled() // left while the receivers were being looked up
    const left = new Promise<never>((_, reject) => (leave = reject))
    const accepted = untilAccepted(call, (late) => void late.then(finish, tellFailure)).then(finish)
    try {
      await loading.show('发送中', Promise.race([accepted, left]))
    } catch (failure) {
      if (failure instanceof RequestFailure && failure.kind === 'unsent') sendHeart() // the next try should find a connection
      if (!mayBeDone(failure)) throw failure
      throw new RequestFailure('unanswered', 'The hub gives no answer', { text: unknownOutcome })
    }
  }
}
