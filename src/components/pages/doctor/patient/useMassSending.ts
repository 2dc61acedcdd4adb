import { onScopeDispose } from 'vue'
import { untilAccepted } from '@/common/chatAnswers'
import { sendHeart } from '@/common/chatClient'
import { isNotDone, mayBeDone, RequestFailure, tellFailure } from '@/common/failure'
import * as loading from '@/common/loading'
import * as toast from '@/common/toast'
import { useDraft } from '@/mixin/useDraft'
import { Cancelled } from '@/platform/cancelled'
import { onShow, useScreen } from '@/platform/page'

const unknownOutcome = '没有收到发送结果，请先到消息中核对，不要重复发送'
const repeatQuestion = '上次没有收到发送结果，患者可能已经收到。请先到消息中核对，仍要再次发送吗？'

/**
 * Sends something to many patients over the chat hub. Only the hub's own answer says that it has gone; then the screens of
 * the road close, of which this one is the last. What may have gone out goes out again only after a question, also from
 * another opening of the screen: the `draft` of what is typed, or one without a text, keeps the doubt. To be called behind a
 * button, within `useAction`.
 */
export function useMassSending(roadLength: number, draft = useDraft('mass sending', {})) {
  const screen = useScreen()
  let leave = (_: Cancelled): void => {}

  onShow(sendHeart)
  onScopeDispose(() => leave(new Cancelled()))

  function finish(): void {
    draft.discard()
    toast.show('发送成功')
    screen.closeRoad(roadLength)
  }

  /** `title` tells cards apart: what became of one says nothing of another. */
  return async function sendToMany(call: () => Promise<void>, title = 'text'): Promise<void> {
    if (!screen.isOpen()) throw new Cancelled() // left while the receivers were being looked up
    const wasUnsure = draft.doubt
    if (wasUnsure === title && !(await screen.showModal({ content: repeatQuestion, confirmText: '再次发送' }))) return
    draft.doubt = title
    const left = new Promise<never>((_, reject) => (leave = reject))
    const accepted = untilAccepted(call, (late) => void late.then(finish, tellFailure)).then(finish)
    try {
      await loading.show('发送中', Promise.race([accepted, left]))
    } catch (failure) {
      if (failure instanceof RequestFailure && failure.kind === 'unsent') sendHeart() // the next try should find a connection
      if (isNotDone(failure)) draft.doubt = wasUnsure
      if (!mayBeDone(failure)) throw failure
      throw new RequestFailure('unanswered', 'The hub gives no answer', { text: unknownOutcome })
    }
  }
}
