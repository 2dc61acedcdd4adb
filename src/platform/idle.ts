/** How long a phone is left in peace that does not tell when it is idle, or whose screen has just moved. */
const patienceMs = 500
let movedAt = -patienceMs
addEventListener('scroll', () => (movedAt = performance.now()), { capture: true, passive: true })

/** For what nobody waits for yet, such as the code of the next tab. Gives what calls it off. */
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
