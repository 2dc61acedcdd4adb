import { nextTick, reactive, toRaw } from 'vue'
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
  /** The record as the form has it, where that differs. */
  read?: (stored: Stored) => Form
}

interface Saving {
  /** The form's own, by `useForm`: what others have changed has to pass it, too. */
  check?(): boolean
}

/**
 * A stored record while a form edits it. Servers take it whole, and others may write in it meanwhile: what is saved is what the
 * server has by then, with what the user has changed. No form sends one in another way. In setup:
 *
 *     const { record, save } = useEditedRecord(() => getNew(doctorBloodPressureEndpoints.getBRStandard, { patbbs }))
 *     const [saveTarget] = useAction(async () => {
 *       const send = (target: BloodPressureTarget) => postNew(doctorBloodPressureEndpoints.setBRStandard, { patbbs, ...target })
 *       await loading.show('保存中', save(send, { check }))
 *       toast.show('保存成功')
 *     })
 *
 * `save` ends with the answer. When the check has told what is wrong, it rejects with `Cancelled`, and `useAction` is silent.
 *
 * Where the user has written nothing, the form is renewed when he sees it again, and by `record.reload`; what he has written
 * stays, whoever asks for the record anew. `undo` takes it back: a form that saves each change at once needs that after a
 * failure, or the next saving would take along what nobody sees any more.
 *
 * A draft that `useDraft` keeps of the form is found by itself. It knows what stood there when the user wrote, which may have
 * been at an earlier opening, and ends with the saving.
 */
export function useEditedRecord<Stored extends object, Form extends object = Stored>(
  load: Load<Stored>,
  options: Options<Stored, Form> = {},
) {
  const editing = useEditing<Stored, Form>(() => record.data ?? undefined, load, options)
  const record: Loaded<Form | null> = useLoaded(
    async () => {
      const stored = await load()
      const form = record.data
      if (form && !editing.mayRenew()) return record.isCurrent ? form : undefined // one that is old stays marked as such
      if (!stored) return stored
      return form ? editing.renew(form, stored) : editing.open(stored)
    },
    { editable: true },
  )
  useSeenAgain(record, () => editing.mayRenew() && record.reload())
  return { record, save: editing.save, undo: editing.undo }
}

/**
 * The same where the form begins with a record that the screen before has handed over, as it was then. `load` looks it up anew,
 * if need be in its whole list; a new record, which is saved by `useRecordChanges`, has none:
 *
 *     const { form, save } = useEditedForm(known, async () => (await addresses()).find(({ ID }) => ID === known.ID))
 */
export function useEditedForm<Stored extends object, Form extends object = Stored>(
  known: Stored,
  load: ((known: Stored) => ReturnType<Load<Stored>>) | undefined,
  { renewed = true, ...options }: Options<Stored, Form> & { renewed?: boolean } = {},
) {
  const editing = useEditing<Stored, Form>(
    () => form,
    async () => load?.(known),
    options,
  )
  const form = reactive(editing.open(known)) as Form
  const shown = { status: 'ready', answeredAt: 0, failure: undefined as unknown, reload }
  if (load && renewed) useSeenAgain(shown)
  void nextTick(() => (shown.answeredAt = Date.now())) // the opening of the screen is no return

  async function reload(): Promise<void> {
    if (!editing.mayRenew()) return
    Object.assign(shown, { status: 'loading', failure: undefined })
    try {
      const stored = await load?.(known)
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

/** What both have in common: which changes in the form are its user's, and how they come to the server. */
function useEditing<Stored extends object, Form extends object>(
  formNow: () => Form | undefined,
  load: Load<Stored>,
  { read = (stored) => stored as unknown as Form, ...rules }: Options<Stored, Form>,
) {
  const account = getAccount()
  const screen = useScreen()
  const { merge, mixedWholes, confirm } = useMerging(rules)
  /** Each form as it was before its user wrote in it: where it differs now, he has changed it. */
  const untouched = new WeakMap<Form, Form>()
  /** What tries without an answer have sent, and the server may have stored. */
  let sent: Form[] = []
  let isSaving = false
  /** Where a draft is kept, it remembers this, also beyond the screen. */
  const ownMemory: { unconfirmed?: Wholes } = {}

  function open(stored: Stored): Form {
    const form = copyOf(read(stored))
    untouched.set(form, copyOf(form))
    return form
  }

  /**
   * Whether the form may show by itself what others have stored. Not while it has something of the user's, nor while a screen
   * above it edits a part of it as it was: what comes back from there would pass for his change of all that is new.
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

  /** Puts `content` into the form; of this only what differs from `stored` is the user's own. */
  function show(form: Form, content: Form, stored: Form): void {
    untouched.set(toRaw(form), stored)
    draftOf(form)?.follow(stored)
    if (!isSame(form, content)) fill(form, content)
  }

  /** The form stays the same object: the screen draws it, and a draft is kept of it. */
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
      // A question may stand for hours, and others go on storing: after each one all is looked up and merged again.
      while (await takeInOthers(form, copyOf(read(stored)), check)) stored = await loadAgain()
      return await submit(form, (record) => send(record, stored))
    } finally {
      isSaving = false
    }
  }

  async function loadAgain(): Promise<Stored> {
    const stored = await load()
    checkOwner(account)
    if (!stored) throw new RequestFailure('unsent', 'The record is gone', { text: '内容已被删除，无法保存' })
    return stored
  }

  /**
   * Brings into the form what others have stored by `now`, and asks the user about what they have changed as well as he. Ends
   * with whether he was asked.
   */
  async function takeInOthers(form: Form, now: Form, check: () => boolean): Promise<boolean> {
    const draft = draftOf(form)
    const memory = draft ?? ownMemory
    const written = copyOf(form)
    const opened: Form = { ...(untouched.get(toRaw(form)) ?? written), ...draft?.found }
    const mine = { opened, written, sent }
    // Of what lay in a draft it counts what the user saw when he wrote it.
    const seen = { ...mine, opened: { ...opened, ...draft?.earlier } }
    const { merged, hasAsked } = await merge(mine, now, seen.opened)
    const mixed = mixedWholes(seen, now, merged, memory.unconfirmed)
    const isMixed = !!Object.keys(mixed).length
    show(form, merged, now)
    memory.unconfirmed = isMixed ? mixed : undefined
    if (!isSame(merged, written)) {
      await nextTick() // the fields check what others have brought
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
      if (!isNotDone(failure)) sent.push(record)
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

  return { open, mayRenew, renew, save, undo }
}
