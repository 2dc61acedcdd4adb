import { isSame, isSection, type Section } from './plainData'

/**
 * What the user has changed while others may have changed it, too. `merge` makes one value of the three versions:
 *
 *     base:   { low: 4, high: 7 }  // what was stored when the user's form took it over
 *     mine:   { low: 4, high: 8 }  // what the user has written
 *     theirs: { low: 5, high: 7 }  // what is stored now
 *     merged: { low: 5, high: 8 }
 */
export interface Versions<Value> {
  base: Value
  mine: Value
  theirs: Value
}

/**
 * Names of fields that are chosen together, such as the parts of a region: if the user has changed one of them, all of the
 * group count as changed.
 */
export type Groups = readonly (readonly PropertyKey[])[]

/**
 * Puts the user's changes into what is stored now: field by field, and in lists row by row. All else stays as it is stored,
 * including the order of the rows and fields that the form does not know. Where both have changed the same value, the user's
 * counts. So a row that others have deleted comes back if the user has changed it.
 */
export const merge = <Value>(versions: Versions<Value>, together: Groups = []): Value =>
  combine(versions, together, ({ base, mine, theirs }) => (isSame(mine, base) ? theirs : mine))

/**
 * Gives the `base` for the try after one without an answer. The server may have stored what was sent then:
 *
 *     base: 4, sent: 3, theirs: 3  // 3: it was stored, so a 4 is a change now
 *     base: 4, sent: 3, theirs: 5  // 4: somebody else has written a 5
 *     base: 4, sent: 3, theirs: 4  // 4: it was not stored, or somebody else has set it back; nobody can tell
 */
export const baseAfterTry = <Value>(
  sent: Value,
  { base, theirs }: Pick<Versions<Value>, 'base' | 'theirs'>,
  together: Groups = [],
): Value =>
  combine({ base, mine: sent, theirs }, together, (part) => (isSame(part.mine, part.theirs) ? part.theirs : part.base))

/** Takes the same part of all versions, such as a field or a row. */
export const partOf = <Value, Part>(
  { base, mine, theirs }: Versions<Value>,
  part: (value: Value) => Part,
): Versions<Part> => ({ base: part(base), mine: part(mine), theirs: part(theirs) })

/** Goes down to the parts that have no parts themselves, lets `choose` decide about each, and puts them together again. */
function combine<Value>(
  versions: Versions<Value>,
  together: Groups,
  choose: (versions: Versions<unknown>) => unknown,
): Value {
  const { base, mine, theirs } = versions as Versions<unknown>
  // There is no base of a row that two people have added.
  if (isSection(mine) && isSection(theirs) && isSection(base ?? {})) {
    const sections = { base: (base ?? {}) as Section, mine, theirs }
    const combined = { ...theirs }
    for (const field in mine)
      combined[field] = combine(
        partOf(sections, (section) => section[field]),
        together,
        choose,
      )
    for (const group of together.filter((names) => names.some((name) => name in mine)))
      Object.assign(combined, choose(partOf(sections, (section) => pick(section, group))))
    return combined as Value
  }
  if (Array.isArray(mine) && Array.isArray(theirs) && Array.isArray(base ?? [])) {
    const lists = partOf({ base: base ?? [], mine, theirs } as Versions<unknown[]>, rowsById)
    const versionsOf = (row: unknown) => partOf(lists, (rows) => rows.get(idOf(row)))
    const added = mine.filter((row) => !lists.theirs.has(idOf(row)))
    // Each row stands for itself: a server may give two of them the same id.
    const rows = [
      ...theirs.map((row: unknown) => ({ ...versionsOf(row), theirs: row })),
      ...added.map((row: unknown) => ({ ...versionsOf(row), mine: row })),
    ]
    return rows.map((row) => combine(row, together, choose)).filter((row) => row !== undefined) as Value
  }
  return choose(versions) as Value
}

const rowsById = (rows: readonly unknown[]) => new Map(rows.map((row) => [idOf(row), row]))

/** By this a row is found in another version of its list. One without an id is the same only as long as nobody changes it. */
export function idOf(row: unknown): string {
  if (typeof row === 'string') return row
  const id = isSection(row) && (row.id ?? row.ID)
  return id ? String(id) : JSON.stringify(row)
}

const pick = (section: Section, names: readonly PropertyKey[]): Section =>
  Object.fromEntries(names.map((name) => [name, section[String(name)]]))
