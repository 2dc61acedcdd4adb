import { isSame, isSection, type Section } from './plainData'

export interface Edited<Value> {
  /** As its user has found it. */
  opened: Value
  /** As he has left it. */
  written: Value
  /** What earlier tries without an answer may have stored. */
  sent?: readonly Value[]
}

interface Rules {
  /** Texts in which somebody says something in his own words, by their names; of all else that two have changed the later counts. */
  freeTexts?: readonly string[]
  /** Gives the text that stays where two people have rewritten the same free one. */
  settle?(mine: string, theirs: string): string
  /** Fields that are chosen at once, such as the parts of a region: whoever changes one has chosen all. */
  together?: readonly (readonly PropertyKey[])[]
}

/**
 * What a server has `now`, with what the user has changed: field by field, in a list row by row, and in a row that both have
 * changed field by field again. All else stays as it is there, also what the form does not know.
 */
export function withChanges<Value>(edited: Edited<Value>, now: Value, rules: Rules = {}): Value {
  const { opened, written } = edited
  const versions = [opened, written, now]
  if (versions.every(isSection)) return withChangedFields(edited as Edited<Section>, now as Section, rules) as Value
  if (versions.every(Array.isArray)) return withChangedRows(edited as Edited<Rows>, now as Rows, rules) as Value
  return isSame(written, foundBefore(edited, now)) ? now : written
}

/** Whether the user and somebody else have changed it, each in his own way. */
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

/** In the order that the server has. What is gone by now stays so, unless the user has changed it. */
function withChangedRows(edited: Edited<Rows>, now: Rows, rules: Rules): Rows {
  const { opened, written, sent = [] } = edited
  const rowOf = (row: unknown) => (rows?: Rows) => rows?.find((one) => idOf(one) === idOf(row))
  const known = [opened, ...sent].flat()
  const present = now.flatMap((row) => {
    const find = rowOf(row)
    if (find(written) !== undefined) return [withChanges(partOf(edited, find), row, rules)]
    return find(known) === undefined ? [row] : []
  })
  const added = written.filter((row) => rowOf(row)(now) === undefined && !isSame(row, rowOf(row)(opened)))
  return [...present, ...added]
}

/** What the user's changes start from. After a lost answer he meets his own value, which he may have taken back since. */
export const foundBefore = <Value>({ opened, sent = [] }: Edited<Value>, now: Value): Value =>
  sent.find((one) => isSame(one, now)) ?? opened

/** The same of one field or row, or of what a form says with several. */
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
