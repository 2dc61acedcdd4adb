import { mayBeDone, networkProblem } from './failure'
import * as toast from './toast'

/**
 * Sends a change and gives the answer. When that gets lost, `find` asks what the server has made of it all the same, and what
 * it finds is given instead: true where nothing but the change itself counts. As long as that is not known either, the change
 * has failed.
 */
export async function makeSure<Answer, Found>(
  send: () => Promise<Answer>,
  find: () => Promise<Found>,
): Promise<Answer | Exclude<Found, false | null | undefined>> {
  try {
    return await send()
  } catch (failure) {
    const found = mayBeDone(failure) && (await find().catch(() => undefined))
    if (!found) throw failure
    toast.takeBack(networkProblem)
    return found as Exclude<Found, false | null | undefined>
  }
}
