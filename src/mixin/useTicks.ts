import { onScopeDispose } from 'vue'
import { onHide, onShow, useScreen } from '@/platform/page'

/**
 * Calls `tick` at once and then regularly, as long as the screen is the top one and the app in the foreground. After a pause
 * it begins again with a call at once. Returns a function that ends it early.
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
