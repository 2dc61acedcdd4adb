import type { HubResponse } from './chatTypes'
import { events } from './events'
import { mayBeDone, RequestFailure } from './failure'

interface Send {
  hear(answer: HubResponse): void
  /** The sender no longer waits for the answer; only `late` may still hear it. */
  isGivenUp: boolean
}

const patienceMs = 30_000

/** The sends without a `TempId`, in the order in which the hub answers them. */
let awaited: readonly Send[] = []

events.on('responseEvent', (answer) => {
  if (answer.data) return // it answers a message with a `TempId`
  const [first, ...others] = awaited
  awaited = others
  first?.hear(answer)
})

/**
 * Waits for the hub's answer to cards or a text to many, which have no `TempId`. Ends when the hub has accepted them, and
 * rejects if it refuses. It also rejects if no answer comes in time, so that nobody knows whether they have arrived; if the
 * answer comes later, `late` gets it.
 *
 *     await untilAccepted(() => SendCard([patient], [card]))
 */
export async function untilAccepted(
  send: () => Promise<void>,
  late?: (accepted: Promise<void>) => void,
): Promise<void> {
  const mine: Send = { hear: () => {}, isGivenUp: false }
  const accepted = new Promise<void>((resolve, reject) => {
    mine.hear = ({ code, msg }) => {
      if (code === 0) resolve()
      else reject(new RequestFailure('refused', 'The hub has refused what was sent', { code, text: msg }))
    }
  })
  let patience: ReturnType<typeof setTimeout> | undefined
  const silence = new Promise<void>((_, reject) => {
    patience = setTimeout(() => reject(new RequestFailure('unanswered', 'The hub gives no answer')), patienceMs)
  })
  awaited = [...awaited.filter(({ isGivenUp }) => !isGivenUp), mine]
  try {
    await Promise.race([accepted, silence, send().then(() => accepted)])
  } catch (failure) {
    mine.isGivenUp = true
    if (mayBeDone(failure)) late?.(accepted)
    else awaited = awaited.filter((send) => send !== mine)
    throw failure
  } finally {
    clearTimeout(patience)
  }
}
