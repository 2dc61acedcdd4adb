import { onMounted, onScopeDispose, type ShallowRef } from 'vue'

const nearEndPx = 50

interface Rows {
  /** The element that scrolls. It has the flex direction `column-reverse`. */
  scroller: Readonly<ShallowRef<HTMLElement | null>>
  /** The element around the rows. The rows have the class `row`. */
  list: Readonly<ShallowRef<HTMLElement | null>>
  row: string
}

/**
 * For lists with the latest row at the end. The browser counts places from the end, so the latest row stays in sight
 * when pictures load or the keyboard opens. If the user reads further up, this keeps their place. Call `follow` at
 * every scroll event: it tells whether the end is in sight.
 */
export function useEndPlace({ scroller, list, row }: Rows) {
  /** The row that the user reads further up, and its distance to the end of the list. */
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

  /** Call it when rows may have been added or grown below. */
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
