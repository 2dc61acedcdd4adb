/**
 * Asks at once for what is needed later: the function that this gives ends with the answer. If there is none by then, it
 * asks again.
 */
export function askEarly<Answer>(ask: () => Promise<Answer>): () => Promise<Answer> {
  let answer = ask()
  answer.catch(() => {}) // nobody waits for it yet
  return () => (answer = answer.catch(ask))
}
