import { mayBeDone, networkProblem } from './failure'
import * as toast from './toast'

/**
 * Sends a change and gives the server's answer. If the answer is lost, `find` asks the server whether the change was made,
 * and what it finds is given instead; `true` is enough where nobody needs more. If it finds nothing or fails as well, the
 * change counts as failed.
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
