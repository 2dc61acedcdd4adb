import { vi } from 'vitest'

/** Puts the app into the background and brings it back. `meanwhile` runs in between. */
export function comeBack(meanwhile = (): void => {}): void {
  const visibility = vi.spyOn(document, 'visibilityState', 'get')
  for (const state of ['hidden', 'visible'] as const) {
    visibility.mockReturnValue(state)
    document.dispatchEvent(new Event('visibilitychange'))
    if (state === 'hidden') meanwhile()
  }
}

/** The same, with the clock at `time` when the app comes back. */
export const wakeAt = (time: string): void => comeBack(() => vi.setSystemTime(new Date(time)))
