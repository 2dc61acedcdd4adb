import type { AreaItem } from '@/api/home'

/** Whether patients see this tile in an installation from Huawei's store. */
export const isForHuawei = ({ Code, ID }: AreaItem): boolean => Code === 'functionarea' && ID !== 5

/** More than five tiles stand in two rows. */
export const rowCount = (tiles: readonly unknown[]): 1 | 2 => (tiles.length > 5 ? 2 : 1)

/** The strip fills its columns from top to bottom. This order puts the first half of the tiles into the upper row. */
export function refreshSort<Tile>(tiles: readonly Tile[]): Tile[] {
  if (rowCount(tiles) === 1) return [...tiles]
  const half = Math.ceil(tiles.length / 2)
  return tiles.slice(0, half).flatMap((tile, column) => [tile, ...tiles.slice(half + column, half + column + 1)])
}
