import { keepUntouchedRows } from './keepUntouched'
import { isSame, isSection } from './plainData'

export interface Edited<Value> {
  /** As its user has found it. */
  opened: Value
  /** As he has left it. */
  written: Value
  /** What earlier tries without an answer may have stored. */
  sent?: readonly Value[]
}

/** Gives the text that stays where two people have rewritten the same one. */
export type Settle = (mine: string, theirs: string) => string

/**
 * What a server has `now`, with what the user has changed: field by field, and in a list row by row. All else stays as it is
 * there, also what the form does not know.
 */
export function withChanges<Value>(edited: Edited<Value>, now: Value, settle: Settle = (mine) => mine): Value {
  const { written } = edited
  const before = foundBefore(edited, now)
  if (isSame(written, before)) return now
  if (Array.isArray(written) && Array.isArray(before) && Array.isArray(now))
    return keepUntouchedRows<unknown>({ written, untouched: before, stored: now }, idOf) as Value
  if (isSection(written) && isSection(before) && isSection(now)) {
    const merged = Object.keys(written).map((name) => [
      name,
      withChanges(
        partOf(edited, (record) => (isSection(record) ? record[name] : undefined)),
        now[name],
        settle,
      ),
    ])
    return { ...now, ...Object.fromEntries(merged) } as Value
  }
  const isRewritten = !isSame(now, before) && !isSame(now, written)
  return isRewritten && isText(written) && isText(now) && now && [written, now].some(isLong)
    ? (settle(written, now) as Value)
    : written
}

/** The same for fields that mean something only together, such as the parts of a region: whoever changes one has chosen all. */
export function withWhole<Value extends object>(
  edited: Edited<Value>,
  now: Value,
  names: readonly (keyof Value)[],
): Partial<Value> {
  const whole = (record: Value) => Object.fromEntries(names.map((name) => [name, record[name]])) as Partial<Value>
  const { written, ...rest } = partOf(edited, whole)
  return isSame(written, foundBefore({ written, ...rest }, whole(now))) ? whole(now) : written
}

/** After a lost answer the user meets his own value, which he may have taken back since. */
const foundBefore = <Value>({ opened, sent = [] }: Edited<Value>, now: Value): Value =>
  sent.find((one) => isSame(one, now)) ?? opened

const partOf = <Value, Part>(
  { opened, written, sent = [] }: Edited<Value>,
  part: (value: Value) => Part,
): Edited<Part> => ({
  opened: part(opened),
  written: part(written),
  sent: sent.map(part),
})

const idOf = (row: unknown): string => JSON.stringify((isSection(row) && (row.id ?? row.ID)) || row)

const isText = (value: unknown): value is string => typeof value === 'string'

/** What somebody has thought about; of a number or a name that two have corrected the later one counts. */
const isLong = (text: string): boolean => text.length > 20 || text.includes('\n')
