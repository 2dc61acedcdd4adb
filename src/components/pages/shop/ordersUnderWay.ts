const underWay = new Map<string, Promise<unknown>>()

/**
 * An order that has been sent reaches the shop even if its buyer leaves the page. Until it is answered, nobody can find
 * it, and whoever orders the same again would get two. So a new order waits for `orderAnswered` first. `what` names
 * what is ordered.
 */
export function sendOrder<Answer>(what: string, sent: Promise<Answer>): Promise<Answer> {
  underWay.set(
    what,
    sent.catch(() => {}),
  )
  return sent
}

export const orderAnswered = async (what: string): Promise<void> => void (await underWay.get(what))
