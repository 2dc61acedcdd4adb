import { toRaw } from 'vue'
import { baseAfterTry, idOf, merge, partOf, type Versions } from '@/common/merge'
import { copyOf, isSection } from '@/common/plainData'
import { fill, type Origin, originOf, type Unconfirmed } from './formOrigin'

/** What has to be known of a form's fields before they can be merged with what others have written. */
export interface MergeRules<Form> {
  /**
   * The names of texts that people write in their own words, at any depth of the form. If the user and somebody else have
   * rewritten the same one, the user is asked which one stays: "青霉素过敏" must not be lost because somebody has corrected the
   * remark. For all other fields the user's change counts.
   */
  freeTexts?: readonly TextIn<Form>[]
  /**
   * Groups of fields that are chosen together, such as the parts of a region: if one has changed, all of them count as
   * changed.
   */
  together?: (form: Form) => readonly (readonly (keyof Form)[])[]
  /**
   * For rows that two people may add at the same time, such as the same drug. Gives a function that puts into a version of
   * the user's the ids that these rows have in `theirs`. So they are merged, and not stored twice.
   */
  shareRows?: (own: OwnVersions<Form>, theirs: Form) => (version: Form) => Form
  /**
   * Values that mean something only together, such as a dose and how often it is taken: their texts, by a key. If the result
   * would be a mixture of two people's changes, the user sees it before it is sent.
   */
  wholes?: (form: Form) => Texts
}

export interface OwnVersions<Form> {
  base: Form
  /** The same as `base` if no try is without an answer. */
  sent: Form
  mine: Form
}

type TextIn<Value> = Value extends readonly (infer Row)[]
  ? TextIn<Row>
  : Value extends object
    ? {
        [Name in keyof Value & string]: NonNullable<Value[Name]> extends string ? Name : TextIn<Value[Name]>
      }[keyof Value & string]
    : never

export type Texts = Readonly<Record<string, string>>

const noRules: Required<MergeRules<object>> = {
  freeTexts: [],
  together: () => [],
  shareRows: () => (version) => version,
  wholes: () => ({}),
}
const rulesByForm = new WeakMap<object, Required<MergeRules<object>>>()

export const setRules = <Form extends object>(form: Form, given: MergeRules<Form>): void =>
  void rulesByForm.set(toRaw(form), { ...noRules, ...given } as unknown as Required<MergeRules<object>>)

export const rulesOf = <Form extends object>(form: Form) =>
  (rulesByForm.get(toRaw(form)) ?? noRules) as unknown as Required<MergeRules<Form>>

/**
 * Puts the user's changes into `theirs`, which is stored now, and fills the form with the result. Its origin says what the user
 * has to confirm: the record has 12 units, the user has written 10, and meanwhile somebody else has saved 8. A draft gives what
 * was `written` at an earlier opening, with the `origin` of that time.
 */
export function mergeForm<Form extends object>(
  form: Form,
  theirs: Form,
  origin: Origin<Form> = originOf(form),
  written = copyOf(form),
): void {
  const rules = rulesOf(form)
  const together = [origin.base, written, theirs].flatMap(rules.together)
  const own = { base: origin.base, sent: origin.sent ?? origin.base, mine: written }
  const withTheirIds = rules.shareRows(own, theirs)
  const [base, sent, mine] = [withTheirIds(own.base), withTheirIds(own.sent), withTheirIds(own.mine)]

  // First the changes up to the try without an answer, then those since. So a value that was typed back counts, too.
  const withTry = merge({ base, mine: sent, theirs }, together)
  const merged = merge({ base: sent, mine, theirs: withTry }, together)

  const versions = { base: baseAfterTry(sent, { base, theirs }, together), mine: merged, theirs }
  fill(form, merged, { base: theirs, unconfirmed: findChangedByBoth(versions, rules, origin.unconfirmed) })
}

/**
 * Finds the values that others have changed since `base`, and that would now be stored differently. `mine` is the
 * merged form.
 */
function findChangedByBoth<Form>(
  versions: Versions<Form>,
  { wholes, freeTexts }: Required<MergeRules<Form>>,
  unconfirmed: Unconfirmed = {},
): Unconfirmed {
  const values = partOf(versions, (form) => ({ ...wholes(form), ...textsIn(form, freeTexts) }))
  const found: Record<string, { refused?: string }> = {}
  for (const key of Object.keys({ ...values.mine, ...values.theirs })) {
    if (isFreeText(key) && !(key in values.mine && key in values.theirs)) continue // its row is new, or deleted
    const { base, mine, theirs } = partOf(values, (texts) => inWords(texts[key]))
    if (mine === theirs) continue
    const question = unconfirmed[key]
    const isOpen = question && (question.refused === undefined || question.refused === mine)
    if (theirs !== base) found[key] = {}
    else if (isOpen) found[key] = question
  }
  return found
}

export const inWords = (text: string | undefined): string => text || '已删除'

/** The free texts in a form, by keys that are the same in all its versions. */
export function textsIn(form: unknown, freeTexts: readonly string[]): Texts {
  const texts: Record<string, string> = {}
  replaceTexts(form, freeTexts, (text, key) => (texts[key] = text))
  return texts
}

/** Tells the key of a free text from that of a whole. */
export const isFreeText = (key: string): boolean => key.startsWith('/')

/** Gives a copy of the form in which each free text is replaced. */
export function replaceTexts<Value>(
  value: Value,
  freeTexts: readonly string[],
  replace: (text: string, key: string) => string,
  path = '',
): Value {
  if (Array.isArray(value))
    return value.map((row: unknown) => replaceTexts(row, freeTexts, replace, `${path}/${idOf(row)}`)) as Value
  if (!isSection(value)) return value
  const fields = Object.entries(value).map(([name, part]) => {
    const key = `${path}/${name}`
    if (typeof part === 'string' && freeTexts.includes(name)) return [name, replace(part, key)]
    return [name, replaceTexts(part, freeTexts, replace, key)]
  })
  return Object.fromEntries(fields) as Value
}
