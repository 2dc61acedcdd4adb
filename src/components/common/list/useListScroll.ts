import { onMounted, type ShallowRef, watch } from 'vue'
import type { PagedRows } from './usePagedRows'

/** The next page is loaded when the end is this near. */
const aheadPx = 600

/**
 * Loads the next page when the end of the list comes near. If a list draws all rows as one whole, the place of each is
 * unknown. Then all rows count as in view as soon as it is scrolled, so that a reload brings all of them again.
 */
export function useListScroll<Row>(
  list: PagedRows<Row>,
  scroller: () => HTMLElement | undefined,
  end: Readonly<ShallowRef<HTMLElement | null>>,
  { drawsWhole }: { drawsWhole: boolean },
): void {
  let sight: IntersectionObserver | undefined

  /**
   * An observer reports only changes. So it is started again after each page, to tell whether the end is still near.
   */
  function watchEnd(): void {
    sight?.disconnect()
    if (end.value && list.status === 'ready') sight?.observe(end.value)
  }

  onMounted(() => {
    watch(
      scroller,
      (frame, _, onCleanup) => {
        const follow = (): void => {
          list.rowsInView = frame?.scrollTop ? list.rows.length : 0
        }
        sight = new IntersectionObserver(
          (entries) => {
            if (entries.some((entry) => entry.isIntersecting) && list.status === 'ready') list.next()
          },
          { root: frame ?? null, rootMargin: `0px 0px ${aheadPx}px` },
        )
        watchEnd()
        if (drawsWhole) frame?.addEventListener('scroll', follow, { passive: true })
        onCleanup(() => {
          sight?.disconnect()
          frame?.removeEventListener('scroll', follow)
        })
      },
      { immediate: true },
    )
    watch(() => list.status, watchEnd, { flush: 'post' })
  })
}
