import { computed, type MaybeRefOrGetter, nextTick, onScopeDispose, shallowRef, toRaw, toValue, watch } from 'vue'
import { copyOf, isSame, isSection, type Section } from '@/common/plainData'
import { getAccount, getItem, setUserItem } from '@/common/storage'
import { keysFrom } from '@/platform/keyValue'
import { onAppHide } from '@/platform/runtime'
import { isClearingFailure } from '@/platform/useDrawFailure'
import { draftWriters, fill, hasChanges, type Origin, originOf, setOrigin, type Unconfirmed } from './formOrigin'
import { mergeForm } from './mergeForm'

/**
 * What the phone keeps of a form: its content in `fields`, its `base` in `before`. Drafts of earlier versions of the app have
 * there only what the user had changed.
 */
interface Draft extends Pick<Origin<Section>, 'sent'> {
  changedAt: number
  fields?: Section
  before?: Section
  /** As in `Origin`. Drafts of earlier versions have only the refused texts. */
  unconfirmed?: Unconfirmed | Readonly<Record<string, string>>
  /** In drafts of earlier versions: what was stored when the user first wrote there, if the form has been opened again since. */
  seen?: Section
  /** For `useRecordChanges` and others: what was sent without an answer. */
  doubt?: unknown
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

/** Removes the drafts that are too old to be filled in, since they may tell of a patient. */
export function removeOldDrafts(): void {
  for (const key of keysFrom('draft ')) {
    const { changedAt = NaN } = (getItem(key) || {}) as Partial<Draft>
    if (Date.now() - changedAt > dayMs) setUserItem(key, undefined)
  }
}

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
 * them. If saving makes a new record, pass the draft to `useRecordChanges`, which keeps with it whether the server may
 * already have that record.
 */
export function useDraft(
  name: string,
  form: MaybeRefOrGetter<object | undefined>,
  { keptForMs = dayMs, moment, now }: Options = {},
) {
  let account = getAccount()
  const keyOf = () => `draft ${account} ${name}`
  const formNow = () => toValue(form) as Section | undefined
  const hasBegun = (form: object) => draftWriters.get(toRaw(form)) === write
  let doubt = read()?.doubt
  /** The form as the draft has filled it in. */
  const restored = shallowRef<Section>()
  /** What the phone has, as a text. */
  let written: string | undefined
  let timer: ReturnType<typeof setTimeout> | undefined

  function read(): Draft | undefined {
    const kept = getItem(keyOf()) as Draft | ''
    if (!kept) return undefined
    const lastsMs = kept.doubt === undefined ? keptForMs : dayMs // the user has tried to save it
    return Math.abs(Date.now() - kept.changedAt) <= lastsMs ? kept : undefined
  }

  function begin(form: Section): void {
    const kept = read()
    written = kept && JSON.stringify({ ...kept, changedAt: undefined })
    if (kept?.fields) restore(form, kept)
    draftWriters.set(toRaw(form), write)
    write(kept?.changedAt) // what the server has by now needs no draft
  }

  /** Others may have changed the record while the draft lay there, so it is merged as before a saving. */
  function restore(form: Section, { fields, before, seen, sent, unconfirmed }: Draft): void {
    const theirs = originOf(form).base
    const version = (kept: Section = {}): Section => {
      const fields = Object.keys(theirs).filter((field) => field in kept)
      return { ...theirs, ...Object.fromEntries(fields.map((field) => [field, fitted(kept[field], theirs[field])])) }
    }
    const base = version({ ...before, ...seen })
    const origin = { base, sent: sent && version(sent), unconfirmed: questionsIn(unconfirmed) }
    mergeForm(form, theirs, origin, version(fields))
    if (!hasChanges(form)) return
    restored.value = copyOf(form)
    // If the form cannot be drawn with the draft, it may be possible without it.
    if (!isClearingFailure()) void nextTick(() => isClearingFailure() && draft.undo())
  }

  function content(form: Section): Omit<Draft, 'changedAt'> | undefined {
    if (!hasChanges(form)) return doubt === undefined ? undefined : { doubt }
    const { base, sent, unconfirmed } = originOf(form)
    // JSON has no undefined.
    const kept = (version: Section) =>
      Object.fromEntries(Object.keys(form).map((field) => [field, version[field] ?? null]))
    // Without its base, the moment counts as changed. So it comes back with the other values.
    const before = { ...kept(base), ...(moment && { [moment]: undefined }) }
    return { fields: kept(form), before, sent: sent && kept(sent), unconfirmed, doubt }
  }

  function write(changedAt = Date.now()): void {
    clearTimeout(timer)
    timer = undefined
    const form = formNow()
    if (!form || !hasBegun(form)) return
    const present = content(form)
    const text = JSON.stringify(present)
    if (text === written) return
    if (!account && getAccount()) setUserItem(keyOf(), undefined) // a guest who has logged in keeps the draft
    account ||= getAccount()
    if (account !== getAccount()) return
    written = text
    setUserItem(keyOf(), present && { changedAt, ...present })
  }

  const draft = {
    /** Whether the form was filled in from the draft. */
    isRestored: computed(() => !!restored.value),
    /** For `useRecordChanges` and others: what was sent without an answer. The next opening of the form knows it, too. */
    get doubt(): unknown {
      return doubt
    },
    set doubt(value) {
      doubt = value
      write()
    },
    /** Puts the form back as it was before the user wrote in it. */
    undo(): void {
      restored.value = undefined
      const form = formNow()
      if (!form) return
      const { base, sent } = originOf(form)
      fill(form, base, { base, sent })
    },
    /** Stores the present changes at once, even if the screen has closed. */
    keep: () => write(),
    /** To be called after the form was saved. */
    discard(): void {
      doubt = undefined
      const form = formNow()
      if (form) setOrigin(form, { base: copyOf(form) })
    },
    /** To be called when the server turns out to have what the draft had filled in. What the user has written since stays. */
    forget(): void {
      doubt = undefined
      const form = formNow()
      if (!form || !hasBegun(form)) setUserItem(keyOf(), undefined)
      else if (isSame(form, restored.value)) draft.undo()
      else write()
    },
  }

  watch(
    formNow,
    (present) => {
      if (!present) return
      if (hasBegun(present)) timer ??= setTimeout(write, writeAfterMs)
      else begin(present)
    },
    { deep: true, immediate: true },
  )
  if (moment && now)
    watch(
      () => !hasChanges(formNow() ?? {}) && now(),
      (time) => {
        const form = formNow()
        if (!time || !form) return
        form[moment] = time
        setOrigin(form, { base: copyOf(form) })
      },
    )
  onScopeDispose(onAppHide(draft.keep))
  onScopeDispose(draft.keep)

  return draft
}

const questionsIn = (unconfirmed: Draft['unconfirmed'] = {}): Unconfirmed =>
  Object.fromEntries(
    Object.entries(unconfirmed).map(([key, one]) => [key, typeof one === 'string' ? { refused: one } : one]),
  )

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
