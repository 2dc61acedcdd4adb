/** Writes a length for an inline style, where browsers do not know the unit `rpx`. A plain number means rpx, too. */
export function cssLength(length: string | number): string {
  return `${length}`.replace(/^(-?[\d.]+)(rpx)?$/, 'calc($1 * var(--rpx))')
}
