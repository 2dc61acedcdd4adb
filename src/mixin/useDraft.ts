import { type MaybeRefOrGetter, nextTick, onScopeDispose, readonly, ref, toRaw, toValue, watch } from 'vue'
import { isSection, type Section } from '@/common/plainData'
import { getAccount, getItem, setUserItem } from '@/common/storage'
import { withChanges } from '@/common/withChanges'
import { onAppHide } from '@/platform/runtime'
import { isClearingFailure } from '@/platform/useDrawFailure'

interface Draft {
  changedAt: number
  /** Only what the user has changed, in a section of the form too: the rest may be newer there. */
  fields: Section
  /** The same fields, whole, before the user wrote there: others may have changed them since. */
  before?: Section
  doubt?: unknown
  unconfirmed?: Record<string, string>
}

const writeAfterMs = 500
/** What was typed yesterday may be wrong today: a time, a dose, a state of health. */
const dayMs = 86_400_000
/** A value that is measured several times a day is of its hour. */
export const hourMs = 3_600_000

interface Options {
  keptForMs?: number
  /** The field with the day or time for which all else is meant: its default is kept with the first change. */
  moment?: string
  /** In a form for something new that field follows this clock, until the first change. */
  now?: () => string
}

const drafts = new WeakMap<object, ReturnType<typeof useDraft>>()

/** The draft that is kept of a form, for `useEditedRecord`. */
export const draftOf = (form: object) => drafts.get(toRaw(form))

/**
 * Keeps what is typed in a long form on the phone until it is saved, so that neither a failed request nor the end of the app
 * costs it. The next opening of the form within a day finds it there (what was never sent only within `keptForMs`); another
 * account does not. In setup:
 *
 *     const form = reactive({ name: '', photos: [] })
 *     const draft = useDraft('counselor registration', form)
 *     const [save] = useAction(async () => { await postNew(…, form); draft.discard() })
 *
 * Of separate refs a form is made by `reactive({ name, photos })`. What is fetched first comes as a getter, and the record
 * belongs into the name: `useDraft(`report ${id}`, () => report.data)`. Temporary files do not outlive the app: keep data URLs
 * or addresses. Where a draft could be taken for what is stored, `<DraftNotice :draft="draft" />` tells them apart. Where
 * saving makes a new record, `useRecordChanges` takes the draft and keeps with it whether the server may have that record.
 */
export function useDraft(
  name: string,
  form: MaybeRefOrGetter<object | undefined>,
  { keptForMs = dayMs, moment, now = () => '' }: Options = {},
) {
  let account = getAccount()
  const keyOf = () => `draft ${account} ${name}`
  const fields = () => toValue(form) as Section | undefined
  /** The form without the user's changes, as a JSON text and each field as one. */
  let original = ''
  let untouched: Record<string, string> | undefined
  /** The form without the user's changes. Where he wrote at an earlier opening, all else in a field is as it is now. */
  let found: Section = {}
  /** Fields in which he wrote at an earlier opening, as they were then. */
  let earlier: Section = {}
  let { doubt, unconfirmed } = read() ?? {}
  /** As it was found, and as it was last written. */
  let restored = ''
  let written = JSON.stringify({ fields: {} })
  let timer: ReturnType<typeof setTimeout> | undefined
  const isRestored = ref(false)

  function read(): Draft | undefined {
    const draft = getItem(keyOf()) as Draft | ''
    if (!draft || !isSection(draft.fields)) return undefined
    const lastsMs = draft.doubt === undefined ? keptForMs : dayMs // the user wanted it saved, as it was
    return Math.abs(Date.now() - draft.changedAt) <= lastsMs ? draft : undefined
  }

  function remember(form: Section): void {
    original = JSON.stringify(form)
    untouched = textsOf(form)
    found = JSON.parse(original) as Section
    earlier = {}
  }

  function begin(form: Section): void {
    remember(form)
    const kept = read()
    if (!kept) return
    for (const [field, value] of Object.entries(kept.fields)) {
      if (!(field in form)) continue
      const present = form[field]
      const typed = fitted(value, present)
      const before = kept.before?.[field] ?? undefined
      form[field] = withChanges({ opened: before ?? (isSection(value) ? {} : undefined), written: typed }, present)
      if (before === undefined) continue
      earlier[field] = before
      found[field] = withChanges({ opened: typed, written: partIn(before, typed) }, present)
    }
    restored = JSON.stringify(changes())
    written = JSON.stringify({ fields: changes(), doubt, unconfirmed })
    isRestored.value = restored !== '{}'
    // What cannot be drawn at once with the draft may well be drawn without it.
    if (isRestored.value && !isClearingFailure()) void nextTick(() => isClearingFailure() && undo())
  }

  function changes(): Section {
    const texts = Object.entries(textsOf(fields() ?? {}))
    const isChanged = ([field, text]: [string, string]) => text !== untouched?.[field]
    const kept = texts.some(isChanged) ? texts.filter((entry) => entry[0] === moment || isChanged(entry)) : []
    return Object.fromEntries(kept.map(([field, text]) => [field, changeOf(text, untouched?.[field])]))
  }

  function write(): void {
    clearTimeout(timer)
    timer = undefined
    if (!fields() || !untouched) return
    const content = { fields: changes(), doubt, unconfirmed }
    const text = JSON.stringify(content)
    if (text === written) return
    if (!account) moveToUser()
    if (getAccount() !== account) return
    written = text
    const [now, then] = [textsOf(fields() ?? {}), textsOf(found)]
    const changed = Object.keys(content.fields).filter((field) => now[field] !== then[field])
    const before = Object.fromEntries(changed.map((field) => [field, earlier[field] ?? found[field]]))
    const kept: Draft = { changedAt: Date.now(), before, ...content }
    setUserItem(keyOf(), doubt !== undefined || Object.keys(content.fields).length ? kept : undefined)
  }

  /** A guest may have logged in meanwhile, and goes on. */
  function moveToUser(): void {
    if (getAccount()) setUserItem(keyOf(), undefined)
    account = getAccount()
  }

  /** Back to the form as it was before the user wrote in it. */
  function undo(): void {
    const form = fields() ?? {}
    found = JSON.parse(original) as Section
    earlier = {}
    for (const field in untouched) form[field] = found[field]
    isRestored.value = false
    write()
  }

  const draft = {
    /** The form holds what was typed at an earlier opening. */
    isRestored: readonly(isRestored),
    /** What nobody knows of the latest sending, for `useRecordChanges` and its like: the next opening has to know it too. */
    get doubt(): unknown {
      return doubt
    },
    set doubt(value) {
      doubt = value
      write()
    },
    /** Wholes that come of two people, as the user has seen and not confirmed them; for `useEditedRecord`. */
    get unconfirmed(): Record<string, string> | undefined {
      return unconfirmed
    },
    set unconfirmed(wholes) {
      unconfirmed = wholes
      write()
    },
    undo,
    /** Both for `useEditedRecord`, which tells by them what the user has changed, and what others have since. */
    get found(): Section {
      return found
    },
    get earlier(): Section {
      return earlier
    },
    /** The form has taken over what others have changed by now: the user's is only what differs from this. */
    follow: (stored: object): void => remember(stored as Section),
    /** What has changed is kept at once, even where the screen has closed meanwhile. */
    keep: write,
    /** After the form was saved. */
    discard(): void {
      remember(fields() ?? {})
      doubt = unconfirmed = undefined
      write()
    },
    /** The server turns out to have what was restored. What the user has written since stays. */
    forget(): void {
      doubt = undefined
      if (!untouched) setUserItem(keyOf(), undefined)
      else if (JSON.stringify(changes()) === restored) undo()
      else write()
    },
  }

  watch(
    fields,
    (present) => {
      if (!present) return
      drafts.set(toRaw(present), draft)
      if (untouched) timer ??= setTimeout(write, writeAfterMs)
      else begin(present)
    },
    { deep: true, immediate: true },
  )
  watch(now, (time) => {
    const form = fields()
    if (!moment || !form || Object.keys(changes()).length) return
    form[moment] = time
    remember(form)
  })
  onScopeDispose(onAppHide(write))
  onScopeDispose(write)

  return draft
}

const kindOf = (value: unknown) => (Array.isArray(value) ? 'list' : typeof value)

/** An update may have changed the form since: what comes in another shape than it has now gives way to what stands there. */
function fitted(value: unknown, present: unknown): unknown {
  if (present === undefined || present === null) return value
  if (value === null) return typeof present === 'object' ? present : value
  if (typeof present === 'string' && typeof value === 'number') return String(value)
  if (typeof present === 'number' && typeof value === 'string') return Number.isNaN(Number(value)) ? present : value
  if (kindOf(value) !== kindOf(present)) return present
  if (isSection(value) && isSection(present))
    return Object.fromEntries(Object.entries(value).map(([field, one]) => [field, fitted(one, present[field])]))
  const [row] = Array.isArray(present) ? (present as unknown[]) : []
  const fits = row === undefined || (value as unknown[]).every((one) => kindOf(one) === kindOf(row))
  return fits ? value : present
}

/** Of a section the fields that stand in `typed`. */
const partIn = (before: unknown, typed: unknown): unknown =>
  isSection(before) && isSection(typed)
    ? Object.fromEntries(Object.entries(before).filter(([field]) => field in typed))
    : before

function changeOf(text = 'null', before = 'null'): unknown {
  const [now, then] = [text, before].map((one) => JSON.parse(one) as unknown)
  if (!isSection(now) || !isSection(then)) return now
  const [texts, earlier] = [textsOf(now), textsOf(then)]
  return Object.fromEntries(Object.entries(now).filter(([field]) => texts[field] !== earlier[field]))
}

/** A field that is undefined has no JSON text; in a form it is as good as null. */
const textsOf = (form: Section): Record<string, string> =>
  Object.fromEntries(Object.entries(form).map(([field, value]) => [field, JSON.stringify(value ?? null)]))
