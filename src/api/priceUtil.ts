import { noValue } from '@/common/numberFormat'
import { numberOf } from './answers'

/** Yuan as the servers write them, a number or a text. */
export type Yuan = number | string

/** For an answer that is an amount of money with which others are calculated. Throws without one. */
export function amountOf(answer: unknown): Yuan {
  if (numberOf(answer) === undefined) throw new Error('The server has sent no amount')
  return answer as Yuan
}

/**
 * Writes an amount of money, in yuan: two decimals, without the currency sign. What is missing is 0.00; a text is read as far as
 * it is a number.
 */
export function formatPrice(yuan: Yuan | null | undefined): string {
  if (Number(yuan ?? 0) === 0) return '0.00'
  return parseFloat(String(yuan)).toFixed(2)
}

/** "12.50", and "--" for a price that nobody knows. */
export const amountText = (yuan: Yuan | undefined): string =>
  numberOf(yuan) === undefined ? noValue : formatPrice(yuan)

/** The same with its sign: "¥12.50". */
export const priceText = (yuan: Yuan | undefined): string => `¥${amountText(yuan)}`

/** The amount as the server has written it, "12.5", for texts that were agreed in this form. */
export const sentAmount = (yuan: Yuan | undefined): string => (numberOf(yuan) === undefined ? noValue : String(yuan))
