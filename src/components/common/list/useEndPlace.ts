import { onMounted, onScopeDispose, type ShallowRef } from 'vue'

const nearEndPx = 50

interface Rows {
  /** Scrolls, with the flex direction `column-reverse`. */
  scroller: Readonly<ShallowRef<HTMLElement | null>>
  /** Holds the rows, which carry the class `row`. */
  list: Readonly<ShallowRef<HTMLElement | null>>
  row: string
}

/**
 * For rows of which the latest stands last. The browser counts their places from the end, so that the latest one stays in
 * sight when pictures or the keyboard come, and nothing moves when older ones do. For who reads further up, nothing moves
 * either. `follow` belongs to every scrolling and tells whether the end is in sight.
 */
export function useEndPlace({ scroller, list, row }: Rows) {
  /** What is read further up, and how far it stands above the end of the list. */
  let place: { row: Element; toEnd: number } | undefined

  const toEnd = (element: Element): number =>
    (list.value?.getBoundingClientRect().bottom ?? 0) - element.getBoundingClientRect().top

  function follow(): boolean {
    const isAtEnd = (scroller.value?.scrollTop ?? 0) > -nearEndPx
    if (!isAtEnd) keep()
    const { left = 0, top = 0, width = 0, height = 0 } = scroller.value?.getBoundingClientRect() ?? {}
    const read = isAtEnd ? null : document.elementFromPoint(left + width / 2, top + height / 2)?.closest(`.${row}`)
    place = read ? { row: read, toEnd: toEnd(read) } : undefined
    return isAtEnd
  }

  /** Something may have come or grown below. */
  function keep(): void {
    if (!place?.row.isConnected) return
    const grown = toEnd(place.row) - place.toEnd
    place.toEnd += grown
    if (grown) scroller.value?.scrollBy(0, -grown)
  }

  const growth = new ResizeObserver(keep)
  onMounted(() => list.value && growth.observe(list.value))
  onScopeDispose(() => growth.disconnect())

  return { follow, showEnd: () => scroller.value?.scrollTo({ top: 0 }) }
}
