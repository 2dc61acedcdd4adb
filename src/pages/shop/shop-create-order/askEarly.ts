/**
 * Asks at once for something that is needed later. The function that this gives ends with the answer, and asks again if
 * there was a failure.
 */
export function askEarly<Answer>(ask: () => Promise<Answer>): () => Promise<Answer> {
  let answer = ask()
  answer.catch(() => {}) // nobody waits for it yet
  return () => (answer = answer.catch(ask))
}
