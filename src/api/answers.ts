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

/** For an endpoint whose screens take care of missing fields: `endpoint.getNew<…, Plan>('/…', recordOf)`. */
export const recordOf = <Kind>(answer: unknown): Kind => rowOf(answer) as Kind

/** The same where there may be none; servers write that as null, as an empty text or as nothing at all. */
export const recordOrNull = <Kind>(answer: unknown): Kind | null => (answer ? recordOf<Kind>(answer) : null)

/** A list's records. Some servers say null for an empty list; any other thing in its place is no answer. */
export function rowsOf(answer: unknown): Row[] {
  return placesOf(answer).filter((row) => row !== undefined)
}

/** For an endpoint whose screens take care of missing fields: `endpoint.getNew<…, Plan[]>('/…', recordsOf)`. */
export const recordsOf = <Kind>(answer: unknown): Kind[] => rowsOf(answer) as Kind[]

/** `rowsOf` where the place in the list means something: nothing moves up where a record is missing. */
export const placesOf = (answer: unknown): (Row | undefined)[] =>
  listOf(answer).map((row) => (isRow(row) ? row : undefined))

/** A list of anything. */
export function listOf(answer: unknown): unknown[] {
  if (answer === null || answer === undefined) return []
  if (!Array.isArray(answer)) throw new Error('The server has sent no list')
  return answer
}

/** The records in a field of another record; nothing that stands there in place of a list counts. */
export const innerRowsOf = (field: unknown): Row[] => (Array.isArray(field) ? field.filter(isRow) : [])

export const isRow = (value: unknown): value is Row =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Empty for what is missing. */
export const textOf = (value: unknown): string =>
  typeof value === 'string' ? value : typeof value === 'number' ? String(value) : ''

const fieldsBy =
  <Value>(read: (value: unknown) => Value) =>
  <Field extends string>(row: Row, ...fields: Field[]) =>
    Object.fromEntries(fields.map((field) => [field, read(row[field])])) as Record<Field, Value>

/** These fields of a record as texts, empty for what is missing: `texts(row, 'Title', 'Property')`. */
export const texts = fieldsBy(textOf)
/** The same as numbers, 0 for what is missing: ids, of which 0 names nothing, and counts. */
export const numbers = fieldsBy((value) => numberOf(value) ?? 0)
/** The same, undefined for what is missing: what was measured or reckoned. */
export const figures = fieldsBy((value) => numberOf(value))
/** Servers write the same code as a number here and as a text there. A missing one is -1, the code of nothing. */
export const codes = fieldsBy((value) => numberOf(value) ?? -1)

/** The whole record with these fields as texts, for code that looks into them: `withTexts<Reminder>(row, 'sugar_time')`. */
export const withTexts = <Kind>(row: Row, ...fields: (keyof Kind & string)[]): Kind =>
  ({ ...row, ...texts(row, ...fields) }) as Kind

/** Servers write numbers as texts, too. Undefined for what is missing: nobody may take it for 0. */
export function numberOf(value: unknown): number | undefined {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value
  return typeof number === 'number' && Number.isFinite(number) ? number : undefined
}

/** An answer that is one number; any other thing in its place is no answer. */
export function countOf(answer: unknown): number {
  const count = numberOf(answer)
  if (count === undefined) throw new Error('The server has sent no number')
  return count
}

/** Some servers write "True". */
const wordOf = (value: unknown): string => String(value ?? '').toLowerCase()

/** A yes: 1 or true, also as a text. */
export const isYes = (value: unknown): boolean => ['1', 'true'].includes(wordOf(value))

/** Whether a mark is set, where any value but 0, false and nothing stands for it. */
export const isSet = (value: unknown): boolean => !['', '0', 'false'].includes(wordOf(value))

/** An answer that is a yes or a no. What is neither is no answer: nobody may take it for a missing right. */
export function flagOf(answer: unknown): boolean {
  if (!isYes(answer) && !['0', 'false', '', 'null', 'undefined'].includes(wordOf(answer)))
    throw new Error('The server has sent neither yes nor no')
  return isYes(answer)
}

/** An answer that is the address of a file. */
export function addressOf(answer: unknown): string {
  if (typeof answer !== 'string' || !answer) throw new Error('The server has sent no address')
  return answer
}

/** An answer of which nothing is read, or that goes back as it came. */
export const asGiven = (answer: unknown): unknown => answer

/** An id goes back as it came, a number or a text. Empty for what is missing. */
export const idOf = (value: unknown): number | string => (typeof value === 'number' ? value : textOf(value))
