/** Stands for whatever the app does not know. It never shows 0 for it. */
export const unknown = '--'

/** A rate in per cent as the server has written it. */
export const rateText = (percent: number | string | undefined): string =>
  percent === undefined || percent === '' ? unknown : `${percent}%`

/**
 * A number as it is read, with so many decimals; numeric texts count as numbers. A half is rounded up, also where the
 * machine's own fraction lies a hair below it. What is no number is unknown.
 */
export function formatNumber(value: unknown, decimals = 0): string {
  const isGiven = typeof value === 'number' || (typeof value === 'string' && value.trim() !== '')
  const number = isGiven ? Number(value) : NaN
  if (!Number.isFinite(number)) return unknown
  const power = 10 ** decimals
  return (Math.round(Number((number * power).toPrecision(12))) / power).toFixed(decimals)
}
