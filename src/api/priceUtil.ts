import { noValue } from '@/common/numberFormat'
import { numberOf } from './answers'

/** Yuan as the servers write them, a number or a text. */
export type Yuan = number | string

/** Reads an amount of money that the app calculates with. Throws if the server has sent none. */
export function amountOf(answer: unknown): Yuan {
  if (numberOf(answer) === undefined) throw new Error('The server has sent no amount')
  return answer as Yuan
}

/**
 * Writes an amount of money, in yuan: two decimals, without the currency sign. A missing amount gives "0.00". Of a text
 * only the number at its start counts: "12.5元" gives "12.50".
 */
export function formatPrice(yuan: Yuan | null | undefined): string {
  if (Number(yuan ?? 0) === 0) return '0.00'
  return parseFloat(String(yuan)).toFixed(2)
}

/** "12.50", and "--" for a price that nobody knows. */
export const amountText = (yuan: Yuan | undefined): string =>
  numberOf(yuan) === undefined ? noValue : formatPrice(yuan)

/** "¥12.50", and "¥--" for a price that nobody knows. */
export const priceText = (yuan: Yuan | undefined): string => `¥${amountText(yuan)}`

/** The amount as the server has written it: "12.5" stays "12.5". "--" if nobody knows it. */
export const sentAmount = (yuan: Yuan | undefined): string => (numberOf(yuan) === undefined ? noValue : String(yuan))
