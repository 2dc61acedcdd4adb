import { vi } from 'vitest'

/** The phone has lain in a pocket until then. */
export function wakeAt(time: string): void {
  const visibility = vi.spyOn(document, 'visibilityState', 'get')
  for (const state of ['hidden', 'visible'] as const) {
    visibility.mockReturnValue(state)
    document.dispatchEvent(new Event('visibilitychange'))
    vi.setSystemTime(new Date(time))
  }
}
