import { isSame, isSection, type Section } from './plainData'

export interface Edited<Value> {
  /** The value as the user has found it. */
  opened: Value
  /** The value as he has written it. */
  written: Value
  /** What earlier tries have sent without an answer, so that the server may have stored it. */
  sent?: readonly Value[]
}

interface Rules {
  /** The names of fields with texts that people write in their own words. For all others, the later change counts. */
  freeTexts?: readonly string[]
  /** Decides between two texts if both people have rewritten the same field of `freeTexts`. */
  settle?(mine: string, theirs: string): string
  /**
   * Groups of fields that are chosen together, such as the parts of a region: if one has changed, all of them count as
   * changed.
   */
  together?: readonly (readonly PropertyKey[])[]
}

/**
 * Puts the user's changes into the record that the server has `now`: field by field, and in lists row by row. All else stays
 * as the server has it, including fields that the form does not know.
 */
export function withChanges<Value>(edited: Edited<Value>, now: Value, rules: Rules = {}): Value {
  const { opened, written } = edited
  const versions = [opened, written, now]
  // Of a row that two people have added there is no earlier version.
  const sections = opened === undefined ? [written, now] : versions
  if (sections.every(isSection)) return withChangedFields(edited as Edited<Section>, now as Section, rules) as Value
  if (versions.every(Array.isArray)) return withChangedRows(edited as Edited<Rows>, now as Rows, rules) as Value
  return isSame(written, foundBefore(edited, now)) ? now : written
}

/** Whether the user and somebody else have changed the same value in different ways. */
function isContested<Value>(edited: Edited<Value>, now: Value): boolean {
  const before = foundBefore(edited, now)
  return !isSame(edited.written, before) && !isSame(now, before) && !isSame(now, edited.written)
}

function withChangedFields(edited: Edited<Section>, now: Section, rules: Rules): Section {
  const merged = { ...now }
  for (const name in edited.written) {
    const field = partOf(edited, (record?: Section) => record?.[name]) // an earlier try may have had no such row
    merged[name] = rules.freeTexts?.includes(name)
      ? settledText(field, now[name], rules)
      : withChanges(field, now[name], rules)
  }
  const groups = rules.together?.filter((names) => names.some((name) => name in edited.written)) ?? []
  return Object.assign(merged, ...groups.map((names) => withWhole(edited, now, names))) as Section
}

function settledText(edited: Edited<unknown>, now: unknown, { settle }: Rules): unknown {
  const { written } = edited
  const isOpen = isText(written) && isText(now) && isContested(edited, now)
  return isOpen && settle ? settle(written, now) : withChanges(edited, now)
}

function withWhole(edited: Edited<Section>, now: Section, names: readonly PropertyKey[]): Section {
  const whole = (record?: Section) => Object.fromEntries(names.map((name) => [name, record?.[String(name)]]))
  const { written, ...rest } = partOf(edited, whole)
  return isSame(written, foundBefore({ written, ...rest }, whole(now))) ? whole(now) : written
}

type Rows = readonly unknown[]

/**
 * Keeps the server's order of the rows. A row that somebody else has deleted stays deleted, unless the user has changed it.
 */
function withChangedRows(edited: Edited<Rows>, now: Rows, rules: Rules): Rows {
  const { opened, written, sent = [] } = edited
  const rowOf = (row: unknown) => (rows?: Rows) => rows?.find((one) => idOf(one) === idOf(row))
  const known = [opened, ...sent].flat()
  const present = now.flatMap((row) => {
    const find = rowOf(row)
    if (find(written) !== undefined) return [withChanges(partOf(edited, find), row, rules)]
    return find(known) === undefined ? [row] : []
  })
  const added = written.filter((row) => {
    const find = rowOf(row)
    return find(now) === undefined && !isSame(row, foundBefore<unknown>(partOf(edited, find), undefined))
  })
  return [...present, ...added]
}

/**
 * The value with which the user's own is compared, to see whether he has changed it. That is the one that he found. But if
 * the server has by now what an earlier try has sent, it is that one, since he may have taken it back since.
 */
export const foundBefore = <Value>({ opened, sent = [] }: Edited<Value>, now: Value): Value =>
  sent.some((one) => isSame(one, now)) ? now : opened

/** Takes the same part of all versions, such as a field or a row. */
export const partOf = <Value, Part>(
  { opened, written, sent = [] }: Edited<Value>,
  part: (value: Value) => Part,
): Edited<Part> => ({
  opened: part(opened),
  written: part(written),
  sent: sent.map(part),
})

function idOf(row: unknown): string {
  const id = isSection(row) && (row.id ?? row.ID)
  return id ? String(id) : JSON.stringify(row)
}

const isText = (value: unknown): value is string => typeof value === 'string'
