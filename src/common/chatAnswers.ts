import type { HubResponse } from './chatTypes'
import { events } from './events'
import { mayBeDone, RequestFailure } from './failure'

interface Send {
  hear(answer: HubResponse): void
  /** Nobody waits for its answer but late listeners. */
  isGivenUp: boolean
}

const patienceMs = 30_000

/** What went out without a number, in the order in which the hub answers. */
let awaited: readonly Send[] = []

events.on('responseEvent', (answer) => {
  if (answer.data) return // messages of a chat have their number there
  const [first, ...others] = awaited
  awaited = others
  first?.hear(answer)
})

/**
 * For what is sent without a number: cards, and a text to many. Ends when the hub has accepted it; rejects with its refusal,
 * or with a failure when it may have gone out or not. Then `late` gets the outcome, should it still come.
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
