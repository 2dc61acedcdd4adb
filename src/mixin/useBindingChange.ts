import { onScopeDispose } from 'vue'
import { events } from '@/common/events'
import { isNotDone } from '@/common/failure'
import * as loading from '@/common/loading'
import { refreshToken } from '@/common/token'

/**
 * Binds or unbinds a phone, a meter or a counselor. `send` tells the server; then a fresh token is fetched, from which the
 * app reads what is bound. If an answer was lost, the next try first finds out by a fresh token whether the change was made;
 * if the user gives up, the app does so when the screen closes. To be called in setup:
 *
 *     const unbind = useBindingChange(() => postNew(unbindSugarDevice), () => !isBindDevice())
 */
export function useBindingChange<Given = void>(send: (given: Given) => Promise<void>, isDone: () => boolean) {
  /**
   * What was sent, until the fresh token has come. `isNews`: it was not so before, so a fresh token tells whether it
   * was done.
   */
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

/** Finds out whether a change was made whose answer was lost. */
export const findOutBinding = () => refreshToken({ success: () => events.emit('refreshMyPage', {}) })

const freshToken = () => new Promise<void>((success, fail) => refreshToken({ success, fail }))
