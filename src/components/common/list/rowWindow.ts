/** The rows that are drawn, from `start` up to but without `end`, and the heights of all rows before and after them. */
export interface RowWindow {
  start: number
  end: number
  before: number
  after: number
}

/** Finds the rows between `top` and `bottom`, both measured from the first row's upper edge. */
export function rowsBetween(heights: readonly number[], top: number, bottom: number): RowWindow {
  let edge = 0
  let start = 0
  for (; start < heights.length && edge + (heights[start] ?? 0) <= top; start++) edge += heights[start] ?? 0
  const before = edge
  let end = start
  for (; end < heights.length && edge < bottom; end++) edge += heights[end] ?? 0
  return { start, end, before, after: heightOf(heights, end, heights.length) }
}

export function heightOf(heights: readonly number[], start: number, end: number): number {
  let height = 0
  for (let index = start; index < end; index++) height += heights[index] ?? 0
  return height
}
