import { onMounted, type ShallowRef, watch } from 'vue'
import type { PagedRows } from './usePagedRows'

/** So far above the end the next page is asked for. */
const aheadPx = 600

/**
 * Loads the next page when the end of the list comes near. Of a list that draws its rows as one whole, nobody knows where
 * each ends: below its top they all count as in view, so that a reload brings them all again.
 */
export function useListScroll<Row>(
  list: PagedRows<Row>,
  scroller: () => HTMLElement | undefined,
  end: Readonly<ShallowRef<HTMLElement | null>>,
  { drawsWhole }: { drawsWhole: boolean },
): void {
  let sight: IntersectionObserver | undefined

  /** An observer speaks only of changes, so after each page it is asked anew whether the end is still near. */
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
