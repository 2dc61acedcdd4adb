import { flushPromises } from '@vue/test-utils'
import { beforeEach, vi } from 'vitest'

/**
 * A test's window is never scrolled. This gives each test what takes its lists to their end:
 * `const scrollToEnd = useListEnds()`, then `await scrollToEnd()`.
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
