import { numberOf, type Row, textOf } from './answers'

export { isYes } from './answers'

/** Yuan as the shop wrote them, a number or a text; `formatPrice` writes two decimals. */
export type Yuan = number | string

/** An amount on which others are built: without it there is no answer. */
export function amountOf(answer: unknown): Yuan {
  if (numberOf(answer) === undefined) throw new Error('The shop has sent no amount')
  return answer as Yuan
}

const fieldsBy =
  <Value>(read: (value: unknown) => Value) =>
  <Field extends string>(row: Row, ...fields: Field[]) =>
    Object.fromEntries(fields.map((field) => [field, read(row[field])])) as Record<Field, Value>

/** These fields of a record as texts, empty for what is missing: `texts(row, 'Title', 'Property')`. */
export const texts = fieldsBy(textOf)
/** The same as numbers, 0 for what is missing: ids, of which 0 names nothing, and counts. */
export const numbers = fieldsBy((value) => numberOf(value) ?? 0)
/** The shop writes the same code as a number here and as a text there. A missing one is -1, the code of nothing. */
export const codes = fieldsBy((value) => numberOf(value) ?? -1)
