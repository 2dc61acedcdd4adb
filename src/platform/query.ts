import type { KnownRoutes } from './navigation'

/** One value of a query. `read` gives undefined for a text that makes no sense. */
interface Field<Value> {
  read(text: string): Value | undefined
}
interface OptionalField<Value> extends Field<Value> {
  isOptional: true
}

/**
 * Describes the queries of an area's routes. A route that stands in no table takes no query. Each area keeps its tables in
 * `pages/<area>/queries.ts`, a large one by subject (`orderQueries.ts`), and makes them known to `pageUrl`, `openPage` and
 * `screen.open`:
 *
 *     export const queries = {
 *       '/pages/doctor/medal/medal-detail/medal-detail': { id: number(), bbsid: optional(asGiven<BbsuserId | 0>()) },
 *     } satisfies QueryTable
 *
 *     declare module '@/platform/navigation' {
 *       interface PageQueries extends QueriesOf<typeof queries> {}
 *     }
 *
 * The screen reads its own: `const { id } = pageQuery(queries['/pages/doctor/medal/medal-detail/medal-detail'])`.
 */
export type QueryTable = { readonly [Route in keyof KnownRoutes as `/${Route & string}`]?: QueryFields }
export type QueryFields = Readonly<Record<string, Field<unknown>>>

export type QueriesOf<Table extends QueryTable> = {
  [Route in keyof Table]: Table[Route] extends QueryFields ? QueryOf<Table[Route]> : never
}

export type QueryOf<Fields extends QueryFields> = {
  readonly [Key in keyof Fields as Fields[Key] extends OptionalField<unknown> ? never : Key]: ValueOf<Fields[Key]>
} & {
  readonly [Key in keyof Fields as Fields[Key] extends OptionalField<unknown> ? Key : never]?: ValueOf<Fields[Key]>
}
type ValueOf<Given> = Given extends Field<infer Value> ? Value : never

/** Thrown if a query lacks a needed value or has one that makes no sense. The user sees a message in place of the screen. */
export class BadQuery extends Error {
  override readonly name = 'BadQuery'
}

/** A text that is not empty. Where it may be empty, write `optional(text())`. */
export const text = <Value extends string = string>(): Field<Value> => ({
  read: (given) => (isMissing(given) ? undefined : (given as Value)),
})

/** An id, as the servers write them: `id<BbsuserId>()`. */
export const id = <Value extends number | string = string>(): Field<Value> => ({
  read: (given) => (isMissing(given) || given === '0' ? undefined : (given as Value)),
})

/** A value that the opener passes on unchecked: an id that may be 0, or an amount as a text. */
export const asGiven = <Value extends number | string>(): Field<Value> => ({
  read: (given) => (isMissing(given) ? undefined : (given as Value)),
})

export const number = <Value extends number = number>(): Field<Value> => ({
  read: (given) => (/^-?\d+(\.\d+)?$/.test(given) ? (Number(given) as Value) : undefined),
})

export const flag = (): Field<boolean> => ({
  read: (given) => ({ true: true, false: false, 1: true, 0: false })[given],
})

export const oneOf = <const Value extends string | number>(...values: readonly Value[]): Field<Value> => ({
  read: (given) => values.find((value) => String(value) === given),
})

/** A record or a list. `needed` names what a record must have. */
export const json = <Value extends object>(...needed: (keyof Value)[]): Field<Value> => ({
  read(given) {
    try {
      const value = JSON.parse(given) as Value | null
      const isWhole =
        typeof value === 'object' && value && needed.every((key) => (value[key] ?? undefined) !== undefined)
      return isWhole ? value : undefined
    } catch {
      return undefined
    }
  },
})

/** An empty text counts as left out. */
export const optional = <Value>(field: Field<Value>): OptionalField<Value> => ({ ...field, isOptional: true })

export function readQuery<Fields extends QueryFields>(
  fields: Fields,
  given: Readonly<Record<string, string>>,
): QueryOf<Fields> {
  const values = Object.entries(fields).flatMap(([key, field]) => {
    const { [key]: givenText = '' } = given
    if (givenText === '' && 'isOptional' in field) return []
    const value = field.read(givenText)
    if (value === undefined) throw new BadQuery(`"${key}" is ${isMissing(givenText) ? 'missing' : 'nonsense'}`)
    return [[key, value]]
  })
  return Object.fromEntries(values) as QueryOf<Fields>
}

/** Carelessly built links contain "undefined" or "null" where a value was missing. */
const isMissing = (given: string): boolean => ['', 'undefined', 'null'].includes(given)
