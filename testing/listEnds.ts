import { flushPromises } from '@vue/test-utils'
import { beforeEach, vi } from 'vitest'

/**
 * Lists load their next page when the user scrolls to the end, but the window of a test cannot be scrolled. This gives a
 * function that tells all lists that their end is in sight: `const scrollToEnd = useListEnds()`, then `await scrollToEnd()`.
 */
export function useListEnds(): () => Promise<unknown> {
  const ends = new Set<() => void>()
  beforeEach(() => {
    vi.stubGlobal(
      'IntersectionObserver',
      class {
        constructor(report: (entries: { isIntersecting: boolean }[]) => void) {
          ends.add(() => report([{ isIntersecting: true }]))
        }
        observe() {}
        disconnect() {}
      },
    )
    return () => {
      vi.unstubAllGlobals()
      ends.clear()
    }
  })
  return () => {
    ends.forEach((reach) => reach())
    return flushPromises()
  }
}
