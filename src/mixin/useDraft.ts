import { type MaybeRefOrGetter, nextTick, onScopeDispose, readonly, ref, toRaw, toValue, watch } from 'vue'
import { copyOf, isSame, isSection, type Section } from '@/common/plainData'
import { getAccount, getItem, setUserItem } from '@/common/storage'
import { withChanges } from '@/common/withChanges'
import { onAppHide } from '@/platform/runtime'
import { isClearingFailure } from '@/platform/useDrawFailure'

interface Draft {
  changedAt: number
  /** Only what the user has changed, also within a section of the form: the server may have newer values for the rest. */
  fields: Section
  /** The same fields as they were before the user wrote there, to notice later what others have changed. */
  before?: Section
  /** The same as he saw them when he first wrote there. */
  seen?: Section
  doubt?: unknown
  unconfirmed?: Record<string, string>
}

const writeAfterMs = 500
/** How long a draft is kept. A time, a dose or a state of health that was typed yesterday may be wrong today. */
const dayMs = 86_400_000
/** `keptForMs` for values that are measured several times a day. */
export const hourMs = 3_600_000

interface Options {
  keptForMs?: number
  /**
   * The field with the day or time that the other values belong to. It is stored with them even if the user has not changed
   * it.
   */
  moment?: string
  /** For a new record: as long as the form has no change of the user's, the `moment` field follows this clock. */
  now?: () => string
}

const drafts = new WeakMap<object, ReturnType<typeof useDraft>>()

/** Gives the draft of a form, if it has one, to `useEditedRecord`. */
export const draftOf = (form: object) => drafts.get(toRaw(form))

/**
 * Stores what is typed in a long form on the phone until it is saved, so that it survives a failed request and the end of
 * the app. If the same account opens the form again within a day, it is filled in; what was never sent only within
 * `keptForMs`. In setup:
 *
 *     const form = reactive({ name: '', photos: [] })
 *     const draft = useDraft('counselor registration', form)
 *     const [save] = useAction(async () => { await postNew(…, form); draft.discard() })
 *
 * Separate refs become a form by `reactive({ name, photos })`. For a form that is loaded first, pass a getter, and put the
 * record's id into the name: `useDraft(`report ${id}`, () => report.data)`. Temporary files are gone when the app ends, so
 * keep data URLs or addresses. Where the user could take a draft for what is stored, `<DraftNotice :draft="draft" />` tells
 * him. If saving makes a new record, pass the draft to `useRecordChanges`, which keeps with it whether the server may
 * already have that record.
 */
export function useDraft(
  name: string,
  form: MaybeRefOrGetter<object | undefined>,
  { keptForMs = dayMs, moment, now }: Options = {},
) {
  let account = getAccount()
  const keyOf = () => `draft ${account} ${name}`
  const fields = () => toValue(form) as Section | undefined
  /** The form without the user's changes, as one JSON text, and as one for each field. */
  let original = ''
  let untouched: Record<string, string> | undefined
  /**
   * The form without the user's changes. A field from the draft holds here what is stored now, except for the parts that he
   * has changed: they are as they were before.
   */
  let found: Section = {}
  /** The fields that the user changed when the form was open before, as they were before he did. */
  let earlier: Section = {}
  let { doubt, unconfirmed } = read() ?? {}
  /** The draft's content as it was filled in, and as it was last stored. */
  let restored = ''
  let written = JSON.stringify({ fields: {} })
  let timer: ReturnType<typeof setTimeout> | undefined
  const isRestored = ref(false)

  function read(): Draft | undefined {
    const draft = getItem(keyOf()) as Draft | ''
    if (!draft || !isSection(draft.fields)) return undefined
    const lastsMs = draft.doubt === undefined ? keptForMs : dayMs // he has tried to save it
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
      form[field] = withChanges({ opened: before, written: typed }, present)
      if (before === undefined || isSame(form[field], present)) continue // the server may have it from a try without an answer
      earlier[field] = kept.seen?.[field] ?? before
      // What he has written and the server has, too, is no change any more.
      const changed = withChanges({ opened: present, written: form[field] }, before)
      found[field] = withChanges({ opened: changed, written: before }, present)
    }
    restored = JSON.stringify(changes())
    isRestored.value = restored !== '{}'
    store(kept.changedAt) // without what the server has by now
    // If the form cannot be drawn with the draft, it may be possible without it.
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
    if (!fields() || !untouched || JSON.stringify(content()) === written) return
    if (!account) moveToUser()
    if (getAccount() === account) store(Date.now())
  }

  const content = () => ({ fields: changes(), doubt, unconfirmed })

  function store(changedAt: number): void {
    const present = content()
    written = JSON.stringify(present)
    const names = Object.keys(present.fields)
    // The moment comes back as it is here, also where the user has left it as it was.
    const before = Object.fromEntries(names.filter((name) => name !== moment).map((name) => [name, found[name]]))
    const kept: Draft = { changedAt, before, seen: earlier, ...present }
    setUserItem(keyOf(), doubt !== undefined || names.length ? kept : undefined)
  }

  /** A guest who has logged in meanwhile keeps his draft. */
  function moveToUser(): void {
    if (getAccount()) setUserItem(keyOf(), undefined)
    account = getAccount()
  }

  /** Puts the form back as it was before the user wrote in it. */
  function undo(): void {
    const form = fields() ?? {}
    found = JSON.parse(original) as Section
    earlier = {}
    for (const field in untouched) form[field] = copyOf(found[field])
    isRestored.value = false
    write()
  }

  const draft = {
    /** Whether the form was filled in from the draft. */
    isRestored: readonly(isRestored),
    /**
     * For `useRecordChanges` and others: what was sent without an answer, so that the next opening of the form knows it,
     * too.
     */
    get doubt(): unknown {
      return doubt
    },
    set doubt(value) {
      doubt = value
      write()
    },
    /**
     * For `useEditedRecord`: values that are a mixture of what two people have changed, and that the user has not confirmed
     * yet.
     */
    get unconfirmed(): Record<string, string> | undefined {
      return unconfirmed
    },
    set unconfirmed(wholes) {
      unconfirmed = wholes
      write()
    },
    undo,
    /** This and the next for `useEditedRecord`, which finds out with them what the user has changed and what others have. */
    get found(): Section {
      return found
    },
    get earlier(): Section {
      return earlier
    },
    /**
     * To be called when the form has taken over what is now stored. From then on only what differs from it counts as the
     * user's change.
     */
    follow: (stored: object): void => remember(stored as Section),
    /** Stores the present changes at once, even if the screen has closed. */
    keep: write,
    /** To be called after the form was saved. */
    discard(): void {
      remember(fields() ?? {})
      doubt = unconfirmed = undefined
      write()
    },
    /**
     * To be called when the server turns out to have what the draft had filled in. What the user has written since stays.
     */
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
  if (moment && now)
    watch(
      () => !Object.keys(changes()).length && now(),
      (time) => {
        const form = fields()
        if (!time || !form) return
        form[moment] = time
        remember(form)
      },
    )
  onScopeDispose(onAppHide(write))
  onScopeDispose(write)

  return draft
}

const kindOf = (value: unknown) => (Array.isArray(value) ? 'list' : typeof value)

/**
 * After an update of the app, the form may need another kind of value than the draft has. Then the form's own value stays.
 */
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

function changeOf(text = 'null', before = 'null'): unknown {
  const [now, then] = [text, before].map((one) => JSON.parse(one) as unknown)
  if (!isSection(now) || !isSection(then)) return now
  const [texts, earlier] = [textsOf(now), textsOf(then)]
  return Object.fromEntries(Object.entries(now).filter(([field]) => texts[field] !== earlier[field]))
}

/** Each field's JSON text. undefined has none and is written as null. */
const textsOf = (form: Section): Record<string, string> =>
  Object.fromEntries(Object.entries(form).map(([field, value]) => [field, JSON.stringify(value ?? null)]))
