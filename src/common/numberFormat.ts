/** Shown for whatever the app does not know, never 0. */
export const noValue = '--'

/** A rate in per cent as the server has written it. */
export const rateText = (percent: number | string | undefined): string =>
  percent === undefined || percent === '' ? noValue : `${percent}%`

/**
 * Writes a number with so many decimals; a text may be a number, too. A half is rounded up, even if the binary fraction in
 * the computer lies slightly below it. What is no number gives "--".
 */
export function formatNumber(value: unknown, decimals = 0): string {
  const isGiven = typeof value === 'number' || (typeof value === 'string' && value.trim() !== '')
  const number = isGiven ? Number(value) : NaN
  if (!Number.isFinite(number)) return noValue
  const power = 10 ** decimals
  return (Math.round(Number((number * power).toPrecision(12))) / power).toFixed(decimals)
}
