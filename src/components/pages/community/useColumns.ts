import { onBeforeUnmount, onMounted, type ShallowRef, shallowRef, watch } from 'vue'
import { closestScroller } from '@/components/common/list/closestScroller'
import { rowsBetween } from '@/components/common/list/rowWindow'
import type { PagedRows } from '@/components/common/list/usePagedRows'
import { placeInColumns } from './columns'

interface Card<Row> {
  key: PropertyKey
  row: Row
  /** Its place in the whole list. */
  index: number
}

/** The cards that stand on the page, and the room that the others take. */
export interface Column<Row> {
  cards: readonly Card<Row>[]
  before: number
  after: number
}

/** So many cards of a column are drawn where nothing is laid out: behind a closed tab, or in a test without a screen. */
const blindCards = 50

/**
 * Two columns of cards of different heights, of which only those near the view are drawn. A card stays in its column and,
 * since `guess` knows the height of its picture, what the user reads does not move while pictures and pages arrive.
 */
export function useColumns<Row>(
  list: PagedRows<Row>,
  root: Readonly<ShallowRef<HTMLElement | null>>,
  guess: (row: Row) => number,
): Readonly<ShallowRef<readonly Column<Row>[]>> {
  const drawn = shallowRef<readonly Column<Row>[]>([])
  const measured = new Map<PropertyKey, number>()
  let columns: Card<Row>[][] = []
  let heights: number[][] = []
  let places = new Map<PropertyKey, number>()
  let answeredAt = 0
  let scroller: HTMLElement | undefined

  const heightOf = ({ key, row }: Pick<Card<Row>, 'key' | 'row'>): number => measured.get(key) ?? guess(row)

  /** Another answer to the whole question is laid out anew. */
  function place(): void {
    if (list.answeredAt !== answeredAt) places.clear()
    answeredAt = list.answeredAt
    const cards = list.rows.map((row, index) => ({ key: list.keyOf(row, index), row, index }))
    const found = placeInColumns(
      cards.map(heightOf),
      cards.map(({ key }) => places.get(key)),
    )
    places = new Map(cards.map(({ key }, index) => [key, found[index] ?? 0]))
    columns = [0, 1].map((column) => cards.filter((_, index) => found[index] === column))
    heights = columns.map((column) => column.map(heightOf))
    look()
  }

  function look(): void {
    const frame = scroller?.clientHeight ? scroller : undefined
    const top = frame && root.value ? frame.getBoundingClientRect().top - root.value.getBoundingClientRect().top : 0
    const next = columns.map((cards, column): Column<Row> => {
      if (!frame) return { cards: cards.slice(0, blindCards), before: 0, after: 0 }
      const screen = frame.clientHeight
      const { start, end, before, after } = rowsBetween(heights[column] ?? [], top - screen, top + 2 * screen)
      return { cards: cards.slice(start, end), before, after }
    })
    if (!next.every((column, index) => isSame(column, drawn.value[index]))) drawn.value = next
  }

  /** The browser tells a card's height once it is drawn, and when larger texts change it. */
  const resizes = new ResizeObserver((entries) => {
    for (const { target, borderBoxSize } of entries) {
      const key = keys.get(target)
      const height = borderBoxSize[0]?.blockSize
      if (!target.isConnected) resizes.unobserve(target)
      else if (key !== undefined && height) measured.set(key, height)
    }
    heights = columns.map((column) => column.map(heightOf))
    requestAnimationFrame(look)
  })
  const keys = new WeakMap<Element, PropertyKey>()

  function observe(): void {
    drawn.value.forEach(({ cards }, column) => {
      const frames = root.value?.children[column]?.querySelectorAll(':scope > .row-frame') ?? []
      frames.forEach((frame, index) => {
        const key = cards[index]?.key
        if (key === undefined || keys.get(frame) === key) return
        keys.set(frame, key)
        resizes.observe(frame)
      })
    })
  }

  watch(() => list.rows, place, { immediate: true })
  watch(drawn, observe, { flush: 'post' })
  onMounted(() => {
    scroller = closestScroller(root.value)
    scroller?.addEventListener('scroll', look, { passive: true })
    observe()
    look()
  })
  onBeforeUnmount(() => {
    scroller?.removeEventListener('scroll', look)
    resizes.disconnect()
  })
  return drawn
}

const isSame = <Row>(one: Column<Row>, other: Column<Row> | undefined): boolean =>
  one.before === other?.before
  && one.after === other.after
  && one.cards.length === other.cards.length
  && one.cards.every(({ row, key }, index) => other.cards[index]?.key === key && other.cards[index]?.row === row)
