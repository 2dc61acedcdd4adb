/** The limits of a typed number. `least` and `most` themselves are allowed. */
export interface NumberLimits {
  least?: number
  most?: number
  /** Digits after the point; 2 by default. */
  decimals?: number
}

/** Turns the wide letters and digits of some keyboards, such as "１３８", into ordinary ones. */
export const halfWidth = (text: string): string => text.normalize('NFKC')

/**
 * Writes a typed number in the ordinary way, whatever keyboard it comes from: "5。5", "５．５" and "5,5" become "5.5". What is
 * no number stays as it was typed, and `typedFault` refuses it.
 */
export const typedNumber = (text: string): string =>
  halfWidth(text).replace(/\s/g, '').replace(/[,。]/g, '.').replace(/[−–]/g, '-')

/**
 * Says why a typed number cannot be saved. An empty text is no fault here: only the form knows whether a value is needed.
 */
export function typedFault(
  text: string,
  { least = -Infinity, most = Infinity, decimals = 2 }: NumberLimits = {},
): string | undefined {
  if (!text) return
  if (!/^-?(\d+|\d*\.\d+)$/.test(text)) return '请输入正确的数字' // "5." too: nobody knows what was to follow
  const places = text.split('.')[1]?.length ?? 0
  if (places > decimals) return decimals ? `最多输入${decimals}位小数` : '请输入整数'
  const value = Number(text)
  if (value >= least && value <= most) return
  if (least === -Infinity) return `不能大于${most}`
  return most === Infinity ? `不能小于${least}` : `请输入${least}~${most}之间的数字`
}
