/**
 * Puts each card into the column that is shortest so far, and gives the columns' indexes. Cards that were placed before
 * stay in their column.
 */
export function placeInColumns(
  heights: readonly number[],
  placed: readonly (number | undefined)[],
  count = 2,
): number[] {
  const ends = Array.from({ length: count }, () => 0)
  return heights.map((height, index) => {
    const column = placed[index] ?? ends.indexOf(Math.min(...ends))
    ends[column] = (ends[column] ?? 0) + height
    return column
  })
}

/** The cards of a column from `start` up to but without `end`. */
export interface Part {
  start: number
  end: number
}

interface Column {
  drawn: Part
  seen: Part
  /** The cards in view and those that may soon be. */
  wanted: Part
}

/**
 * The cards of each column that are drawn in the next frame: all in view, else one more of those near it. Several more
 * would hold up the frame.
 */
export function drawNext(columns: readonly Column[]): readonly Part[] {
  const next = columns.map((column) => ({ ...column, part: withSeen(column) }))
  const hasGrown = next.some(({ drawn, part }) => part.start < drawn.start || part.end > drawn.end)
  const missing = next.map(({ part, wanted }) => part.start - wanted.start + wanted.end - part.end)
  const most = hasGrown ? -1 : missing.indexOf(Math.max(...missing))
  return next.map(({ part, wanted }, column) => (column === most ? withOneMore(part, wanted) : part))
}

function withSeen({ drawn, seen, wanted }: Column): Part {
  if (drawn.end < seen.start || drawn.start > seen.end) return seen
  return {
    start: Math.max(wanted.start, Math.min(drawn.start, seen.start)),
    end: Math.min(wanted.end, Math.max(drawn.end, seen.end)),
  }
}

function withOneMore({ start, end }: Part, wanted: Part): Part {
  return end < wanted.end ? { start, end: end + 1 } : { start: Math.max(start - 1, wanted.start), end }
}
