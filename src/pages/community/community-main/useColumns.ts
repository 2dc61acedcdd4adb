import { onBeforeUnmount, onMounted, type ShallowRef, shallowRef, watch } from 'vue'
import { closestScroller } from '@/components/common/list/closestScroller'
import { heightOf, rowsBetween } from '@/components/common/list/rowWindow'
import type { PagedRows } from '@/components/common/list/usePagedRows'
import { drawNext, type Part, placeInColumns } from './columns'

interface Card<Row> {
  key: PropertyKey
  row: Row
  /** Its place in the whole list. */
  index: number
  column: number | undefined
  /** Its place in the column. */
  at: number
  /** In px; guessed until it is drawn. */
  height: number
}

/** The cards that stand on the page, and the room that the others take. */
interface Column<Row> {
  cards: readonly Card<Row>[]
  before: number
  after: number
}

/** What is drawn of a column where elements have no height, as in a test without a browser. */
const blindCards: Part = { start: 0, end: 50 }
const noCards: Part = { start: 0, end: 0 }

/**
 * Two columns of cards of different heights, of which only those near the view are drawn. What the user reads does not
 * move while pictures and pages arrive: a card stays in its column, and `guess` knows the height of its picture.
 */
export function useColumns<Row>(
  list: PagedRows<Row>,
  root: Readonly<ShallowRef<HTMLElement | null>>,
  guess: (row: Row) => number,
): Readonly<ShallowRef<readonly Column<Row>[]>> {
  const shown = shallowRef<readonly Column<Row>[]>([])
  let cards: readonly Card<Row>[] = []
  let columns: readonly { cards: readonly Card<Row>[]; heights: number[] }[] = []
  let parts: readonly Part[] = [noCards, noCards]
  let scroller: HTMLElement | undefined
  let nextFrame = 0

  function place(isAnotherAnswer: boolean): void {
    const hasMoved = cards.some(({ row }, index) => row !== list.rows[index])
    const known = new Map(hasMoved ? cards.map((card) => [card.key, card]) : [])
    cards = list.rows.map((row, index) => {
      const present = cards[index]
      if (present?.row === row) return present
      const key = list.keyOf(row, index)
      const { height = guess(row), column } = known.get(key) ?? {}
      return { key, row, index, column, at: 0, height }
    })
    const places = placeInColumns(
      cards.map(({ height }) => height),
      isAnotherAnswer ? [] : cards.map(({ column }) => column),
    )
    columns = [0, 1].map((column) => {
      const own = cards.filter((_, index) => places[index] === column)
      own.forEach((card, at) => Object.assign(card, { column, at }))
      return { cards: own, heights: own.map(({ height }) => height) }
    })
    show(partsToDraw())
  }

  function partsToDraw(): readonly Part[] {
    const screen = scroller?.clientHeight
    if (!scroller || !root.value || !screen) return [blindCards, blindCards]
    const top = scroller.getBoundingClientRect().top - root.value.getBoundingClientRect().top
    return drawNext(
      columns.map(({ heights }, column) => ({
        drawn: parts[column] ?? noCards,
        seen: rowsBetween(heights, top, top + screen),
        wanted: rowsBetween(heights, top - screen, top + 2 * screen),
      })),
    )
  }

  function show(next: readonly Part[]): void {
    parts = next
    shown.value = columns.map(({ cards, heights }, column) => {
      const { start, end } = next[column] ?? noCards
      return {
        cards: cards.slice(start, end),
        before: heightOf(heights, 0, start),
        after: heightOf(heights, end, heights.length),
      }
    })
    look()
  }

  /** Goes on from frame to frame until all cards near the view are drawn. */
  function look(): void {
    nextFrame ||= requestAnimationFrame(() => {
      nextFrame = 0
      const next = partsToDraw()
      const isSame = next.every(({ start, end }, column) => start === parts[column]?.start && end === parts[column].end)
      if (!isSame) show(next)
    })
  }

  /** The browser tells a card's height once it is drawn, and when larger texts change it. */
  const resizes = new ResizeObserver((entries) => {
    for (const { target, borderBoxSize } of entries) {
      const card = cardOf.get(target)
      const height = borderBoxSize[0]?.blockSize
      if (!target.isConnected) resizes.unobserve(target)
      else if (card && height) {
        card.height = height
        columns[card.column ?? 0]?.heights.splice(card.at, 1, height)
      }
    }
    look()
  })
  const cardOf = new WeakMap<Element, Card<Row>>()

  function observe(): void {
    shown.value.forEach((column, index) => {
      const frames = root.value?.children[index]?.querySelectorAll(':scope > .row-frame') ?? []
      frames.forEach((frame, at) => {
        const card = column.cards[at]
        if (!card || cardOf.get(frame) === card) return
        cardOf.set(frame, card)
        resizes.observe(frame)
      })
    })
  }

  onMounted(() => {
    scroller = closestScroller(root.value)
    scroller?.addEventListener('scroll', look, { passive: true })
    watch(shown, observe, { flush: 'post' })
    watch(
      () => [list.rows, list.answeredAt] as const,
      ([rows, answeredAt], before) => {
        // Cards may change columns when the user has reloaded the list, but not when they have only come back to it.
        if (rows !== before?.[0]) place(answeredAt !== before?.[1] && !list.isQuiet)
      },
      { immediate: true },
    )
  })
  onBeforeUnmount(() => {
    scroller?.removeEventListener('scroll', look)
    resizes.disconnect()
    cancelAnimationFrame(nextFrame)
  })
  return shown
}
