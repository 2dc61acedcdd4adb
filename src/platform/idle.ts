/** How long to wait after the user has scrolled, and in browsers that do not tell when they are idle. */
const patienceMs = 500
let movedAt = -patienceMs
addEventListener('scroll', () => (movedAt = performance.now()), { capture: true, passive: true })

/**
 * Runs something for which nobody waits yet, such as loading the next tab's code, when the phone has nothing else to do.
 * Returns the function that calls it off.
 */
export function whenIdle(run: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined
  let request = 0

  function ask(): void {
    const isMoving = performance.now() - movedAt < patienceMs
    if (!isMoving && 'requestIdleCallback' in window) request = window.requestIdleCallback(run, { timeout: 2000 })
    else timer = setTimeout(isMoving ? ask : run, patienceMs)
  }

  ask()
  return () => {
    clearTimeout(timer)
    if (request) window.cancelIdleCallback(request)
  }
}
