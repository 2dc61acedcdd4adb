/** A length for an inline style, where `rpx` (a number counts in them) is no unit that the browser knows. */
export function cssLength(length: string | number): string {
  return `${length}`.replace(/^(-?[\d.]+)(rpx)?$/, 'calc($1 * var(--rpx))')
}
