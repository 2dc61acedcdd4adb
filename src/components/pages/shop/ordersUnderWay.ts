const underWay = new Map<string, Promise<unknown>>()

/**
 * An order goes on to the shop when its buyer leaves the page. If they order the same again before the answer, nobody can
 * find the first order yet, and both would be made: so they wait for `orderAnswered` first. `what` names what is ordered.
 */
export function sendOrder<Answer>(what: string, sent: Promise<Answer>): Promise<Answer> {
  underWay.set(
    what,
    sent.catch(() => {}),
  )
  return sent
}

export const orderAnswered = async (what: string): Promise<void> => void (await underWay.get(what))
