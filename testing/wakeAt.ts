import { vi } from 'vitest'

/** The user returns from another app, or from nothing but his pocket. */
export function comeBack(meanwhile = (): void => {}): void {
  const visibility = vi.spyOn(document, 'visibilityState', 'get')
  for (const state of ['hidden', 'visible'] as const) {
    visibility.mockReturnValue(state)
    document.dispatchEvent(new Event('visibilitychange'))
    if (state === 'hidden') meanwhile()
  }
}

/** The phone has lain in a pocket until then. */
export const wakeAt = (time: string): void => comeBack(() => vi.setSystemTime(new Date(time)))
