import { onScopeDispose } from 'vue'
import type { HubResponse } from '@/common/chatTypes'
import { onEvent } from '@/common/events'
import { RequestFailure } from '@/common/failure'
import * as loading from '@/common/loading'
import * as toast from '@/common/toast'
import { Cancelled } from '@/platform/cancelled'
import { useScreen } from '@/platform/page'

const patienceMs = 30_000
const unknownOutcome = '没有收到发送结果，请先到消息中核对，不要重复发送'

/**
 * Sends something to many patients over the chat hub. Only the hub's own answer says that it has gone; then the screens of
 * the road close, of which this one is the last. To be called behind a button, within `useAction`.
 */
export function useMassSending(roadLength: number) {
  const screen = useScreen()
  let settle = { resolve: (_: HubResponse): void => {}, reject: (_: Error): void => {} }

  onEvent('responseEvent', (answer) => {
    if (!answer.data) settle.resolve(answer) // messages of a chat have their number there
  })
  onScopeDispose(() => settle.reject(new Cancelled()))

  return async function sendToMany(call: () => Promise<void>): Promise<void> {
    loading.show('发送中')
    let patience: ReturnType<typeof setTimeout> | undefined
    const answer = new Promise<HubResponse>((resolve, reject) => {
      settle = { resolve, reject }
      patience = setTimeout(() => reject(new RequestFailure('unanswered', 'The hub gives no answer')), patienceMs)
    })
    try {
      const { code, msg } = await Promise.race([answer, call().then(() => answer)])
      if (code !== 0) throw new RequestFailure('refused', 'The hub has refused a mass message', { code, text: msg })
      toast.show('发送成功')
      screen.closeRoad(roadLength)
    } catch (failure) {
      if (!(failure instanceof RequestFailure) || failure.kind !== 'unanswered') throw failure
      throw new RequestFailure('unanswered', failure.message, { text: unknownOutcome })
    } finally {
      clearTimeout(patience)
      loading.hide()
    }
  }
}
