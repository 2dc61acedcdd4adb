import { onScopeDispose } from 'vue'
import { onHide, onShow, useScreen } from '@/platform/page'

/**
 * Runs at once and again and again, as long as the user has the screen before him. A phone that has slept, or a screen that was
 * covered, begins with the clock as it is by then. Gives the way to end it before the screen does.
 */
export function useTicks(tick: () => void, everyMs: number): () => void {
  let timer: ReturnType<typeof setInterval> | undefined
  let isOver = false

  const stop = () => clearInterval(timer)
  function start(): void {
    stop()
    if (isOver) return
    tick()
    if (!isOver) timer = setInterval(tick, everyMs)
  }
  function end(): void {
    isOver = true
    stop()
  }

  onShow(start)
  onHide(stop)
  onScopeDispose(end)
  if (useScreen().isOnTop()) start()
  return end
}
