/** How long a phone that does not tell when it is idle is left in peace. */
const patienceMs = 500

/** For what nobody waits for yet, such as the code of the next tab. Gives what calls it off. */
export function whenIdle(run: () => void): () => void {
  if ('requestIdleCallback' in window) {
    const request = window.requestIdleCallback(run, { timeout: 2000 })
    return () => window.cancelIdleCallback(request)
  }
  const timer = setTimeout(run, patienceMs)
  return () => clearTimeout(timer)
}
