/*
 * Functions that read servers' answers. Each endpoint checks its answer once, so that the screens can rely on the types: a
 * missing field gets a harmless value, and an odd row never costs the whole list. A reader copies the whole row, because the
 * server wants all fields back when the record is saved, and reads each field that the type names:
 *
 *     listReminds: endpoint.getNew<void, Reminder[]>('/SugarRemind/listReminds', (answer) =>
 *       rowsOf(answer).map((row) => ({ ...row, id: idOf(row.id), ...texts(row, 'sugar_time', 'remark') })),
 *     ),
 *
 * Without an `as` the compiler names each field that has no reader.
 */

/** A record whose fields are not checked yet. */
export type Row = Readonly<Record<string, unknown>>

/** For an answer that is one record. Throws if it is anything else. */
export function rowOf(answer: unknown): Row {
  if (!isRow(answer)) throw new Error('The server has sent no record')
  return answer
}

/**
 * For a record about something that a new user does not have yet, such as statistics: servers may send null or an empty text
 * then, which reads as a record without any field.
 */
export const rowIfAny = (answer: unknown): Row => (answer ? rowOf(answer) : {})

/** For an endpoint whose screens take care of missing fields: `endpoint.getNew<…, Plan>('/…', recordOf)`. */
export const recordOf = <Kind>(answer: unknown): Kind => rowOf(answer) as Kind

/** As `recordOf`, for a record that may not exist: servers then send null, an empty text or nothing at all. */
export const recordOrNull = <Kind>(answer: unknown): Kind | null => (answer ? recordOf<Kind>(answer) : null)

/**
 * For an answer that is a list of records. Some servers send null or an empty text for an empty list. Throws if the
 * answer is anything else.
 */
export function rowsOf(answer: unknown): Row[] {
  return placesOf(answer).filter((row) => row !== undefined)
}

/** For an endpoint whose screens take care of missing fields: `endpoint.getNew<…, Plan[]>('/…', recordsOf)`. */
export const recordsOf = <Kind>(answer: unknown): Kind[] => rowsOf(answer) as Kind[]

/**
 * As `rowsOf`, for lists in which a record's place has a meaning. A missing record is undefined, so that the
 * others keep their places.
 */
export const placesOf = (answer: unknown): (Row | undefined)[] =>
  listOf(answer).map((row) => (isRow(row) ? row : undefined))

/** A list of anything. */
export function listOf(answer: unknown): unknown[] {
  if (answer === null || answer === undefined || answer === '') return []
  if (!Array.isArray(answer)) throw new Error('The server has sent no list')
  return answer
}

/** The records of a list in a field of another record; empty if the field holds no list. */
export const innerRowsOf = (field: unknown): Row[] => (Array.isArray(field) ? field.filter(isRow) : [])

export const isRow = (value: unknown): value is Row =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Midnight of the first day of all stands for a date that is missing. Any other time on that day is a time of day. */
const noDate = /^0001[-/]0?1[-/]0?1(?:[T ][0:.]+)?(?:Z|[+-][\d:]+)?$/

/** The value as a text; empty if it is missing. */
export function textOf(value: unknown): string {
  if (typeof value === 'number') return String(value)
  return typeof value === 'string' && !noDate.test(value) ? value : ''
}

const fieldsBy =
  <Value>(read: (value: unknown) => Value) =>
  <Field extends string>(row: Row, ...fields: Field[]) =>
    Object.fromEntries(fields.map((field) => [field, read(row[field])])) as Record<Field, Value>

/** These fields of a record as texts, empty for what is missing: `texts(row, 'Title', 'Property')`. */
export const texts = fieldsBy(textOf)
/** These fields as numbers, 0 for what is missing. For counts, and for ids, since no record has the id 0. */
export const numbers = fieldsBy((value) => codeOf(value) ?? 0)
/** These fields as numbers, for measured and calculated values. A missing one is undefined, since 0 would be wrong. */
export const figures = fieldsBy((value) => numberOf(value))
/** These fields exactly as they came, for what no screen looks into: `untouched(row, 'tbsj')`. The server wants them back. */
export const untouched = fieldsBy((value) => value)
/** These fields as numbers, for codes. A missing one is -1, since 0 may be a code. */
export const codes = fieldsBy((value) => codeOf(value) ?? -1)
/** These fields as yes or no. Some servers write 1 or "True" for yes. */
export const flags = fieldsBy((value) => isYes(value))

/** The whole record with these fields as texts: `withTexts(row, 'sugar_time')`. */
export const withTexts = <Field extends string>(row: Row, ...fields: Field[]) => ({ ...row, ...texts(row, ...fields) })

/** The value as a number; servers write numbers as texts, too. Undefined if it is missing, so that nobody takes it for 0. */
export function numberOf(value: unknown): number | undefined {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value
  return typeof number === 'number' && Number.isFinite(number) ? number : undefined
}

/** As `numberOf`, for a code. True and false become 1 and 0, since some servers write them in place of these codes. */
export function codeOf(value: unknown): number | undefined {
  const word = wordOf(value)
  return word === 'true' ? 1 : word === 'false' ? 0 : numberOf(value)
}

/** For an answer that is one number. Throws if it is anything else. */
export function countOf(answer: unknown): number {
  const count = numberOf(answer)
  if (count === undefined) throw new Error('The server has sent no number')
  return count
}

/** Some servers write "True". */
const wordOf = (value: unknown): string => String(value ?? '').toLowerCase()

/** Whether the value means yes: 1 or true, also as a text. */
export const isYes = (value: unknown): boolean => ['1', 'true'].includes(wordOf(value))

/** Whether a mark is set: any value except 0, false and nothing. */
export const isSet = (value: unknown): boolean => !['', '0', 'false'].includes(wordOf(value))

/** For an answer that is yes or no. Throws if it is anything else, since the screens would take an odd answer for a no. */
export function flagOf(answer: unknown): boolean {
  if (!isYes(answer) && !['0', 'false', '', 'null', 'undefined'].includes(wordOf(answer)))
    throw new Error('The server has sent neither yes nor no')
  return isYes(answer)
}

/** For an answer that is the address of a file. Throws without one. */
export function addressOf(answer: unknown): string {
  if (typeof answer !== 'string' || !answer) throw new Error('The server has sent no address')
  return answer
}

/** For an answer that nobody reads, or that is sent back unchanged. */
export const asGiven = (answer: unknown): unknown => answer

/** An id, which is sent back as it came, a number or a text. Empty if it is missing. */
export const idOf = <Id extends number | string = number | string>(value: unknown): Id =>
  (typeof value === 'number' ? value : textOf(value)) as Id

/** A number that is shown as the server has written it, also as a text. Null if it is missing. */
export const givenNumber = (value: unknown): number | string | null =>
  typeof value === 'number' || typeof value === 'string' ? value : null
