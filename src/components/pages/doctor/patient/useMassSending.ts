import { onScopeDispose } from 'vue'
import { untilAccepted } from '@/common/chatAnswers'
import { sendHeart } from '@/common/chatClient'
import { doubtsOf } from '@/common/doubts'
import { isNotDone, mayBeDone, RequestFailure, tellFailure } from '@/common/failure'
import { hex_md5 } from '@/common/hexMd5'
import type { BbsuserId } from '@/common/ids'
import * as loading from '@/common/loading'
import * as toast from '@/common/toast'
import type { useDraft } from '@/mixin/useDraft'
import { Cancelled } from '@/platform/cancelled'
import { onShow, useScreen } from '@/platform/page'

const unknownOutcome = '没有收到发送结果，请先到消息中核对，不要重复发送'
const repeatQuestion = '上次没有收到发送结果，患者可能已经收到。请先到消息中核对，仍要再次发送吗？'

/** Messages without an answer from the hub. They may have arrived all the same. */
const doubts = doubtsOf<{ what: string }>('massSending')

/** The same patients give the same key, in whatever order they were chosen. */
export const keyOfReceivers = (receivers: readonly BbsuserId[]): string => hex_md5(receivers.map(String).sort().join())

/**
 * Sends something to many patients over the chat hub. Only the hub's own answer proves that it was sent. Then the
 * `draft` of the text is deleted, and the last `roadLength` screens close. If there was no answer, the same thing goes
 * to the same patients again only after a question, even if the screen was opened anew. To be called behind a button,
 * within `useAction`.
 */
export function useMassSending(roadLength: number, draft?: ReturnType<typeof useDraft>) {
  const screen = useScreen()
  let leave = (): void => {}

  onShow(sendHeart)
  onScopeDispose(() => leave())

  /** `title` tells cards apart: a doubt about one card must not hold up another. */
  return async function sendToMany(
    receivers: readonly BbsuserId[],
    send: (receivers: BbsuserId[]) => Promise<void>,
    title = 'text',
  ): Promise<void> {
    if (!screen.isOpen()) throw new Cancelled() // the user left while the receivers were being looked up
    const what = hex_md5(`${title} ${keyOfReceivers(receivers)}`)
    const alike = () => doubts.all().filter((doubt) => doubt.what === what)
    if (alike().length && !(await screen.showModal({ content: repeatQuestion, confirmText: '再次发送' }))) return
    const doubt = doubts.keep({ what })
    const left = new Promise<void>((resolve) => (leave = resolve))
    const finish = () => {
      doubts.drop(...alike())
      draft?.discard()
      toast.show('发送成功')
      screen.closeRoad(roadLength)
    }
    const accepted = untilAccepted(
      () => send([...receivers]),
      (late) => void late.then(finish, tellFailure),
    )
    try {
      await loading.show('发送中', Promise.race([accepted, left])) // a user who leaves the screen need not wait
      await accepted
      finish()
    } catch (failure) {
      if (failure instanceof RequestFailure && failure.kind === 'unsent') sendHeart() // connects again for the next try
      if (isNotDone(failure)) doubts.drop(doubt)
      if (!mayBeDone(failure)) throw failure
      throw new RequestFailure('unanswered', 'The hub gives no answer', { text: unknownOutcome })
    }
  }
}
