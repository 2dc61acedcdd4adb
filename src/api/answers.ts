/*
 * What enters from a server is checked here, once, at its endpoint: a field that is missing costs itself, an odd row costs at
 * most itself, and the screens can rely on the records' types. A reader spreads the row and repairs what the screens use: what
 * else the server keeps in a record goes back with it when it is saved.
 *
 *     listReminds: endpoint.getNew<void, Reminder[]>('/SugarRemind/listReminds', (answer) =>
 *       rowsOf(answer).map((row) => ({ ...row, sugar_time: textOf(row.sugar_time), sjd: textOf(row.sjd) }) as Reminder),
 *     ),
 */

/** A record of which nothing is known yet. */
export type Row = Readonly<Record<string, unknown>>

/** An answer that is one record; any other thing in its place is no answer. */
export function rowOf(answer: unknown): Row {
  if (!isRow(answer)) throw new Error('The server has sent no record')
  return answer
}

/** A list's records. Some servers say null for an empty list; any other thing in its place is no answer. */
export function rowsOf(answer: unknown): Row[] {
  return placesOf(answer).filter((row) => row !== undefined)
}

/** For an endpoint whose screens take care of missing fields: `endpoint.getNew<…, Plan[]>('/…', recordsOf)`. */
export const recordsOf = <Kind>(answer: unknown): Kind[] => rowsOf(answer) as Kind[]

/** `rowsOf` where the place in the list means something: nothing moves up where a record is missing. */
export function placesOf(answer: unknown): (Row | undefined)[] {
  if (answer === null || answer === undefined) return []
  if (!Array.isArray(answer)) throw new Error('The server has sent no list')
  return answer.map((row) => (isRow(row) ? row : undefined))
}

/** The records in a field of another record; nothing that stands there in place of a list counts. */
export const innerRowsOf = (field: unknown): Row[] => (Array.isArray(field) ? field.filter(isRow) : [])

export const isRow = (value: unknown): value is Row =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Empty for what is missing. */
export const textOf = (value: unknown): string =>
  typeof value === 'string' ? value : typeof value === 'number' ? String(value) : ''

/** The record with these fields as texts, for code that looks into them: `withTexts<Reminder>(row, 'sugar_time', 'sjd')`. */
export const withTexts = <Kind>(row: Row, ...fields: (keyof Kind & string)[]): Kind =>
  ({ ...row, ...Object.fromEntries(fields.map((field) => [field, textOf(row[field])])) }) as Kind

/** Servers write numbers as texts, too. Undefined for what is missing: nobody may take it for 0. */
export function numberOf(value: unknown): number | undefined {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value
  return typeof number === 'number' && Number.isFinite(number) ? number : undefined
}

/** An id goes back as it came, a number or a text. Empty for what is missing. */
export const idOf = (value: unknown): number | string => (typeof value === 'number' ? value : textOf(value))
