import { nextTick, reactive, shallowReactive, toRaw } from 'vue'
import { isExpected, isNotDone, RequestFailure } from '@/common/failure'
import { copyOf, isSame } from '@/common/plainData'
import { checkOwner } from '@/common/requestFamily'
import { getAccount } from '@/common/storage'
import { Cancelled } from '@/platform/cancelled'
import { useScreen } from '@/platform/page'
import { draftOf } from './useDraft'
import { type Loaded, useLoaded } from './useLoaded'
import { type MergeRules, useMerging, type Wholes } from './useMerging'
import { useSeenAgain } from './useSeenAgain'

type Load<Stored> = () => Promise<Stored | null | undefined>

interface Options<Stored, Form> extends MergeRules<Form> {
  /** Turns the stored record into what the form edits, if that is something else. */
  read?: (stored: Stored) => Form
}

interface HandedOverOptions<Stored, Form> extends Options<Stored, Form> {
  /** false: the screen shows the record in another way, and renews that by itself. */
  renewed?: boolean
}

interface Saving {
  /** The form's own check (see `useForm`). It runs again if others have changed something meanwhile. */
  check?(): boolean
}

/**
 * Edits a stored record in a form. Servers take a record only as a whole, and others may change it meanwhile. So `save`
 * reads it again and sends that, with only the user's own changes put into it. Every form for a stored record saves in this
 * way. In setup:
 *
 *     const { record, save } = useEditedRecord(() => getNew(doctorBloodPressureEndpoints.getBRStandard, { patbbs }))
 *     const [saveTarget] = useAction(async () => {
 *       const send = (target: BloodPressureTarget) => postNew(doctorBloodPressureEndpoints.setBRStandard, { patbbs, ...target })
 *       await loading.show('保存中', save(send, { check }))
 *       toast.show('保存成功')
 *     })
 *
 * `save` gives the server's answer. If `check` finds a fault, which it shows to the user, `save` rejects with `Cancelled`,
 * and `useAction` says nothing more.
 *
 * As long as the user has changed nothing, the form is renewed when he comes back to it, and by `record.reload`. What he has
 * changed is never replaced. `undo` takes his changes back: a form that saves each change at once has to call it after a
 * failure, or the next saving would send the failed change, too.
 *
 * If `useDraft` keeps a draft of the form, it is found by itself, and discarded after the saving. It remembers what was
 * stored when the user made his changes, even if that was at an earlier opening.
 */
export function useEditedRecord<Stored extends object, Form extends object = Stored>(
  load: Load<Stored>,
  options: Options<Stored, Form> = {},
) {
  const editing = useEditing<Stored, Form>(() => record.data ?? undefined, load, options)
  const record: Loaded<Form | null> = useLoaded(
    async () => {
      const stored = await editing.latest()
      const form = record.data
      if (form && !editing.mayRenew()) return record.isCurrent ? form : undefined // old data stay marked as old
      if (!stored) return stored
      return form ? editing.renew(form, stored) : editing.open(stored)
    },
    { editable: true },
  )
  useSeenAgain(record, () => editing.mayRenew() && record.reload())
  return { record, save: editing.save, undo: editing.undo }
}

/**
 * The same for a form that gets its record from the screen before. `load` reads it again, if need be from a whole list. For
 * a new record, which `useRecordChanges` saves, there is no `load`:
 *
 *     const { form, save } = useEditedForm(known, async () => (await addresses()).find(({ ID }) => ID === known.ID))
 */
export function useEditedForm<Stored extends object, Form extends object = Stored>(
  known: Stored,
  load: ((known: Stored) => ReturnType<Load<Stored>>) | undefined,
  { renewed = true, ...options }: HandedOverOptions<Stored, Form> = {},
) {
  const editing = useEditing<Stored, Form>(
    () => form,
    async () => load?.(known),
    options,
  )
  const form = reactive(editing.open(known)) as Form
  const shown = shallowReactive({ status: 'ready', answeredAt: 0, failure: undefined as unknown, reload })
  if (load && renewed) useSeenAgain(shown)
  void nextTick(() => (shown.answeredAt = Date.now())) // so that the first show of the screen does not load it again

  async function reload(): Promise<void> {
    if (!editing.mayRenew()) return
    Object.assign(shown, { status: 'loading', failure: undefined })
    try {
      const stored = await editing.latest()
      if (stored && editing.mayRenew()) editing.renew(form, stored)
    } catch (failure) {
      if (!isExpected(failure)) throw failure
      shown.failure = failure
    } finally {
      shown.status = 'ready'
    }
  }

  return { form, save: editing.save }
}

/** The common part of both: finds out what the user has changed, and saves it. */
function useEditing<Stored extends object, Form extends object>(
  formNow: () => Form | undefined,
  load: Load<Stored>,
  { read = (stored) => stored as unknown as Form, ...rules }: Options<Stored, Form>,
) {
  const account = getAccount()
  const screen = useScreen()
  const { merge, mixedWholes, confirm } = useMerging(rules)
  /** Each form as it was before the user changed it. What differs from it is his change. */
  const untouched = new WeakMap<Form, Form>()
  /** What was sent without an answer, so that the server may have stored it. */
  let sent: Form[] = []
  let isSaving = false
  let savings = 0
  /** Used for forms without a draft. A draft remembers this even after the screen has closed. */
  const ownMemory: { unconfirmed?: Wholes } = {}

  function open(stored: Stored): Form {
    const form = copyOf(read(stored))
    untouched.set(form, copyOf(form))
    return form
  }

  /** What the form may show. An answer from before the user has saved may lack what he has saved. */
  async function latest(): ReturnType<Load<Stored>> {
    const before = savings
    const stored = await load()
    return savings === before ? stored : latest()
  }

  /**
   * Whether the form may be renewed by itself. It may not while it contains a change of the user. Nor may it while a screen
   * above edits a part of it: that screen will hand back the old part, and everything new in it would look like his change.
   */
  function mayRenew(): boolean {
    const form = formNow()
    return !!form && !isSaving && !sent.length && screen.isOnTop() && isSame(form, untouched.get(toRaw(form)))
  }

  function renew(form: Form, stored: Stored): Form {
    const now = copyOf(read(stored))
    show(form, now, now)
    return form
  }

  /** Puts `content` into the form. What differs from `stored` counts as the user's change. */
  function show(form: Form, content: Form, stored: Form): void {
    untouched.set(toRaw(form), stored)
    draftOf(form)?.follow(stored)
    if (!isSame(form, content)) fill(form, content)
  }

  /** Fills the same object, since the screen and the draft hold on to it. */
  function fill(form: Form, content: Form): void {
    for (const field in form) if (!(field in content)) Reflect.deleteProperty(form, field)
    Object.assign(form, copyOf(content))
  }

  async function save<Answer>(
    send: (record: Form, stored: Stored) => Promise<Answer>,
    { check = () => true }: Saving = {},
  ): Promise<Answer> {
    const form = formNow()
    if (!form || !check()) throw new Cancelled()
    isSaving = true
    try {
      let stored = await loadAgain()
      // The user may take hours to answer a question, and others may save meanwhile. So after each question the record is
      // read and merged again.
      while (await takeInOthers(form, copyOf(read(stored)), check)) stored = await loadAgain()
      return await submit(form, (record) => send(record, stored))
    } finally {
      isSaving = false
      savings++
    }
  }

  async function loadAgain(): Promise<Stored> {
    const stored = await load()
    checkOwner(account)
    if (!stored) throw new RequestFailure('unsent', 'The record is gone', { text: '内容已被删除，无法保存' })
    return stored
  }

  /**
   * Puts into the form what others have stored by `now`, and asks the user if both have changed the same thing. Gives
   * whether he was asked.
   */
  async function takeInOthers(form: Form, now: Form, check: () => boolean): Promise<boolean> {
    const draft = draftOf(form)
    const memory = draft ?? ownMemory
    const written = copyOf(form)
    const opened: Form = { ...(untouched.get(toRaw(form)) ?? written), ...draft?.found }
    const mine = { opened, written, sent }
    // For changes from a draft, what counts is what the user saw when he made them.
    const seen = { ...mine, opened: { ...opened, ...draft?.earlier } }
    const { merged, hasAsked } = await merge(mine, now, seen)
    const mixed = mixedWholes(seen, now, merged, memory.unconfirmed)
    const isMixed = !!Object.keys(mixed).length
    show(form, merged, now)
    sent = [] // what the server has of it is in `now`
    memory.unconfirmed = isMixed ? mixed : undefined
    if (!isSame(merged, written)) {
      await nextTick() // the fields need the new values for their checks
      if (!check()) throw new Cancelled()
    }
    if (isMixed) await confirm(mixed, now)
    memory.unconfirmed = undefined
    return hasAsked || isMixed
  }

  async function submit<Answer>(form: Form, send: (record: Form) => Promise<Answer>): Promise<Answer> {
    const record = copyOf(form)
    try {
      const answer = await send(record)
      untouched.set(toRaw(form), record)
      sent = []
      draftOf(form)?.discard()
      return answer
    } catch (failure) {
      if (!isNotDone(failure) && !isSame(record, untouched.get(toRaw(form)))) sent = [record]
      throw failure
    }
  }

  function undo(): void {
    const form = formNow()
    const before = form && untouched.get(toRaw(form))
    if (!before) return
    fill(form, before)
    sent = []
    draftOf(form)?.discard()
  }

  return { open, latest, mayRenew, renew, save, undo }
}
