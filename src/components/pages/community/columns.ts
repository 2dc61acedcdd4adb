/**
 * Puts cards into columns, each below the shorter one, and gives the index of the column of each. Cards that were placed
 * before stay where they are.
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
