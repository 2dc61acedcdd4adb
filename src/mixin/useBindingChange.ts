import { onScopeDispose } from 'vue'
import { events } from '@/common/events'
import { isNotDone } from '@/common/failure'
import * as loading from '@/common/loading'
import { refreshToken } from '@/common/token'

/**
 * A change of what is bound to the user: `send` tells the server, then the fresh token tells the app, which reads there
 * whether a phone, a meter or a counselor is bound. Where an answer was lost, the next try first reads in a fresh token
 * whether the change is done, and so does the app when the user gives up. To be taken in setup:
 *
 *     const unbind = useBindingChange(() => postNew(unbindSugarDevice), () => !isBindDevice())
 */
export function useBindingChange<Given = void>(send: (given: Given) => Promise<void>, isDone: () => boolean) {
  /** What was sent without the token that tells of it; `isNews`: it was not so before. */
  let unsure: { given: Given; isNews: boolean } | undefined

  onScopeDispose(() => {
    if (unsure) findOutBinding()
  })

  return (message: string, given: Given): Promise<void> =>
    loading.show(message, async () => {
      if (unsure?.isNews && unsure.given === given) {
        await freshToken()
        if (isDone()) return
      }
      unsure = { given, isNews: !isDone() }
      await send(given).catch((failure: unknown) => {
        if (isNotDone(failure)) unsure = undefined
        throw failure
      })
      await freshToken()
      unsure = undefined
    })
}

/** After a change of which nobody knows whether it was made. */
export const findOutBinding = () => refreshToken({ success: () => events.emit('refreshMyPage', {}) })

const freshToken = () => new Promise<void>((success, fail) => refreshToken({ success, fail }))
