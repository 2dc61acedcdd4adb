import { mayBeDone } from './failure'

/**
 * Sends a change. When its answer gets lost, `isDone` asks whether the server has made it all the same; as long as that is not
 * known either, the change has failed.
 */
export async function makeSure(send: () => Promise<unknown>, isDone: () => Promise<boolean>): Promise<void> {
  try {
    await send()
  } catch (failure) {
    if (!mayBeDone(failure) || !(await isDone().catch(() => false))) throw failure
  }
}
