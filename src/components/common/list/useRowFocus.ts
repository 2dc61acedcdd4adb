import { nextTick, type Ref, watch } from 'vue'
import type { PagedRows } from './usePagedRows'

/**
 * When the focused row is deleted, the focus moves to the row that takes its place, or to the screen if no row is left.
 */
export function useRowFocus<Row>(
  list: PagedRows<Row>,
  body: Readonly<Ref<HTMLElement | null>>,
  scroller: () => HTMLElement | undefined,
): void {
  const frames = () => [...(body.value?.querySelectorAll<HTMLElement>('.row-frame') ?? [])]

  watch(
    () => list.rows.length,
    async (length, before) => {
      const place = frames().findIndex((frame) => frame.contains(document.activeElement))
      if (length >= before || place < 0) return
      await nextTick()
      if (document.activeElement !== document.body) return
      const next = frames()[place] ?? frames().at(-1) ?? scroller()
      if (next) next.tabIndex = -1
      next?.focus({ preventScroll: true })
    },
  )
}
