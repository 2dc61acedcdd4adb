/** What a typed number may be; both ends are allowed. */
export interface NumberLimits {
  least?: number
  most?: number
  /** Places after the point; two where nothing else is said. */
  decimals?: number
}

/** Letters and digits as everybody writes them, also from a keyboard that types "１３８". */
export const halfWidth = (text: string): string => text.normalize('NFKC')

/**
 * A typed text as numbers are written, whatever keyboard it comes from: "5。5", "５．５" and "5,5" are "5.5". What is no number
 * stays as it was typed, for `typedFault` to refuse.
 */
export const typedNumber = (text: string): string =>
  halfWidth(text).replace(/\s/g, '').replace(/[,。]/g, '.').replace(/[−–]/g, '-')

/** Why a typed text cannot be saved. One that is missing is the form's own matter. */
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
