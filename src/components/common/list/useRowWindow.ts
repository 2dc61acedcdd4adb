import { nextTick, onBeforeUnmount, onMounted, type ShallowRef, shallowRef, watch } from 'vue'
import { heightOf, rowsBetween, type RowWindow } from './rowWindow'
import type { PagedRows } from './usePagedRows'

/** The number of rows that are drawn if the list has no size: behind a closed tab, or in a test without a screen. */
const blindRows = 100

/**
 * Tells which rows of a long list have to be drawn. Their heights may differ: each is measured when its row is first
 * drawn. If rows above are added, removed or grow, the user's place does not move.
 */
export function useRowWindow<Row>(
  list: PagedRows<Row>,
  root: Readonly<ShallowRef<HTMLElement | null>>,
  scroller: () => HTMLElement | undefined,
): Readonly<ShallowRef<RowWindow>> {
  const drawn = shallowRef<RowWindow>({ start: 0, end: 0, before: 0, after: 0 })
  const measured = new Map<PropertyKey, number>()
  let guess = 100
  let keys: readonly PropertyKey[] = []
  let heights: number[] = []
  /** The height of what sticks to the top and covers the rows. */
  let coveredPx = 0
  /**
   * A row near the upper edge, and how much of it is scrolled out. Undefined while the beginning of the list is in
   * sight.
   */
  let anchor: { index: number; offset: number } | undefined

  /** The strip that is in view, measured from the upper edge of the first row. */
  function view(): { top: number; height: number } | undefined {
    const frame = scroller()
    if (!frame?.clientHeight || !root.value?.getClientRects().length) return undefined
    return {
      top: frame.getBoundingClientRect().top - root.value.getBoundingClientRect().top,
      height: frame.clientHeight,
    }
  }

  let nextLook = 0

  function look(): void {
    cancelAnimationFrame(nextLook) // a second look in the same frame would cost another layout
    const inView = view()
    if (inView) return drawAround(inView.top, inView.height)
    anchor = undefined
    drawn.value = { start: 0, end: Math.min(blindRows, heights.length), before: 0, after: 0 }
  }

  function drawAround(top: number, height: number): void {
    const { start, end, before } = rowsBetween(heights, top + coveredPx + 1, top + height)
    const next = before + (heights[start] ?? 0)
    // The estimate for the uppermost row may be too low. So if the next row stands in the upper half, that one is the
    // anchor.
    const isNextRead = next < top + height / 2
    anchor = top > 0 ? { index: start + Number(isNextRead), offset: top - (isNextRead ? next : before) } : undefined
    list.rowsInView = anchor ? end : 0
    list.firstInView = start
    const ahead = measured.size ? height : 0 // the first rows in sight are drawn before others are prepared
    const wanted = rowsBetween(heights, top - ahead, top + height + ahead)
    if (!isSame(wanted, drawn.value)) drawn.value = wanted
  }

  /** Draws again after rows or their heights have changed, without moving the user's place. */
  async function hold(): Promise<void> {
    const before = view()
    if (!before || !anchor) return look()
    drawAround(heldTop(anchor), before.height)
    await nextTick()
    keepPlace()
  }

  /** Scrolls by as much as the user's place has moved. */
  function keepPlace(): void {
    const now = view()
    const shift = now && anchor ? heldTop(anchor) - now.top : 0
    if (Math.abs(shift) >= 1) scroller()?.scrollBy({ top: shift, behavior: 'instant' })
  }

  /** Scrolls in several tries: rows that are drawn for the first time may be higher or lower than estimated. */
  async function showRow(index: number): Promise<void> {
    for (let tries = 0; tries < 12; tries++) {
      const now = view()
      const shift = now ? heightOf(heights, 0, index) - coveredPx - now.top : 0
      if (Math.abs(shift) < 1) return
      scroller()?.scrollBy({ top: shift, behavior: 'instant' })
      look()
      await nextTick()
      if (measure()) look()
      await nextTick()
    }
  }

  const heldTop = ({ index, offset }: NonNullable<typeof anchor>): number => heightOf(heights, 0, index) + offset

  function takeRows(rows: readonly Row[]): void {
    const before = keys
    keys = rows.map(list.keyOf)
    heights = keys.map((key) => measured.get(key) ?? guess)
    if (anchor && before[anchor.index] !== keys[anchor.index]) anchor = follow(anchor.index, anchor.offset, before)
    void hold()
  }

  /** Finds the anchor's row among the new rows. If it has gone, takes the next one that is still there. */
  function follow(index: number, offset: number, before: readonly PropertyKey[]): typeof anchor {
    const places = new Map(keys.map((key, place) => [key, place]))
    const stays = before.findIndex((key, old) => old >= index && places.has(key))
    const place = places.get(before[stays] ?? '')
    return place === undefined ? undefined : { index: place, offset: stays === index ? offset : 0 }
  }

  const rowFrames = () => root.value?.querySelectorAll(':scope > .row-frame') ?? []

  /** Stores the heights of the drawn rows. Gives true if one differs from what was known. */
  function take(heightOfRow: (row: Element) => number | undefined): boolean {
    let changed = false
    rowFrames().forEach((row, at) => {
      const index = drawn.value.start + at
      const key = keys[index]
      const height = heightOfRow(row)
      if (key === undefined || !height || heights[index] === height) return
      if (!measured.size) heights.fill((guess = height))
      measured.set(key, height)
      heights[index] = height
      changed = true
    })
    return changed
  }

  /**
   * Measures the drawn rows at once, which costs a layout. The observer would tell their heights only a moment later.
   */
  const measure = (): boolean => take((row) => row.getBoundingClientRect().height)

  function observeRows(): void {
    for (const row of rowFrames()) {
      if (!observed.has(row)) resizes.observe(row)
      observed.add(row)
    }
  }

  // Runs when pictures load or a closed tab opens. The place is corrected before the change is seen. Other rows are
  // drawn only in the next frame, since a change of sizes in here would count as an endless loop.
  const observed = new WeakSet<Element>()
  const resizes = new ResizeObserver((entries) => {
    const frame = root.value?.closest('.refresh-list')
    coveredPx = (frame && parseFloat(getComputedStyle(frame).scrollMarginTop)) || 0
    const told = new Map(entries.map(({ target, borderBoxSize }) => [target, borderBoxSize[0]?.blockSize]))
    for (const row of told.keys()) if (!row.isConnected) resizes.unobserve(row)
    if (take((row) => told.get(row))) keepPlace()
    nextLook = requestAnimationFrame(look)
  })
  list.showRow = (index) => void showRow(index)
  onMounted(() => {
    watch([drawn, () => list.rows], observeRows, { flush: 'post' })
    watch(
      () => list.outdated,
      () => (anchor = undefined),
    ) // other rows begin at the top
    watch(() => list.rows, takeRows, { immediate: true })
    watch(() => list.status, hold, { flush: 'post' }) // a notice above the rows may have appeared or gone
    watch(
      scroller,
      (frame, _, onCleanup) => {
        frame?.addEventListener('scroll', look, { passive: true })
        onCleanup(() => frame?.removeEventListener('scroll', look))
        look()
      },
      { immediate: true },
    )
    if (root.value) resizes.observe(root.value)
  })
  onBeforeUnmount(() => resizes.disconnect())
  return drawn
}

const isSame = (one: RowWindow, other: RowWindow): boolean =>
  one.start === other.start && one.end === other.end && one.before === other.before && one.after === other.after
