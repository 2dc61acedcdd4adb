import { nextTick, reactive, shallowReactive } from 'vue'
import { isExpected, isNotDone, RequestFailure } from '@/common/failure'
import { copyOf, isSame } from '@/common/plainData'
import { checkOwner } from '@/common/requestFamily'
import { getAccount } from '@/common/storage'
import { Cancelled } from '@/platform/cancelled'
import { useScreen } from '@/platform/page'
import { pause } from '@/platform/pause'
import { fill, hasChanges, originOf, setOrigin } from './formOrigin'
import { mergeForm, type MergeRules, setRules } from './mergeForm'
import { type Loaded, useLoaded } from './useLoaded'
import { useMergeQuestions } from './useMergeQuestions'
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
 * As long as the user has changed nothing, the form is renewed when they come back to it, and by `record.reload`. What they
 * have changed is never replaced. `undo` takes their changes back: a form that saves each change at once has to call it after a
 * failure, or the next saving would send the failed change, too.
 *
 * If `useDraft` keeps a draft of the form, nothing is left of it after the saving.
 */
export function useEditedRecord<Stored extends object, Form extends object = Stored>(
  load: Load<Stored>,
  options: Options<Stored, Form> = {},
) {
  const editing = useEditing<Stored, Form>(() => record.data ?? undefined, load, options)
  const record: Loaded<Form | null> = useLoaded(
    async () => {
      const stored = await editing.loadToShow()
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
      const stored = await editing.loadToShow()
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

/** A server may read from a copy of its data. The copy lags behind what was saved by up to this. */
const copyLagMs = 5_000

/** The common part of both: finds out what the user has changed, and saves it. */
function useEditing<Stored extends object, Form extends object>(
  formNow: () => Form | undefined,
  load: Load<Stored>,
  { read = (stored) => stored as unknown as Form, ...rules }: Options<Stored, Form>,
) {
  const account = getAccount()
  const screen = useScreen()
  const askAbout = useMergeQuestions()
  let isSaving = false
  let savings = 0
  /** What the latest savings have replaced. */
  let replaced: { form: Form; at: number }[] = []

  function open(stored: Stored): Form {
    const form = copyOf(read(stored))
    setRules(form, rules)
    setOrigin(form, { base: copyOf(form) })
    return form
  }

  /**
   * Reads what is stored. A server that still gives what the user has replaced a moment ago is asked again, or their next saving
   * would undo the latest. If somebody else has changed it back, that costs the user a few seconds, once.
   */
  async function loadSaved(): ReturnType<Load<Stored>> {
    const stored = await load()
    const form = stored && copyOf(read(stored))
    const mayBeOld = replaced.some((one) => performance.now() - one.at < copyLagMs && isSame(one.form, form))
    return mayBeOld ? pause(500).then(loadSaved) : stored
  }

  /** What the form may show. An answer from before the user has saved may lack what they have saved. */
  async function loadToShow(): ReturnType<Load<Stored>> {
    const before = savings
    const stored = await loadSaved()
    return savings === before ? stored : loadToShow()
  }

  /**
   * Whether the form may be renewed by itself. It may not while it contains a change of the user. Nor may it while a screen
   * above edits a part of it: that screen will hand back the old part, and everything new in it would look like the user's change.
   */
  function mayRenew(): boolean {
    const form = formNow()
    return !!form && !isSaving && screen.isOnTop() && !hasChanges(form)
  }

  function renew(form: Form, stored: Stored): Form {
    fill(form, copyOf(read(stored)))
    return form
  }

  async function save<Answer>(
    send: (record: Form, stored: Stored) => Promise<Answer>,
    { check = () => true }: Saving = {},
  ): Promise<Answer> {
    const form = formNow()
    if (!form || !check()) throw new Cancelled()
    isSaving = true
    try {
      let stored = await loadToSave()
      // The user may take hours to answer a question, and others may save meanwhile. So after each question the record is
      // read and merged again.
      while (await takeInOthers(form, copyOf(read(stored)), check)) stored = await loadToSave()
      return await submit(form, (record) => send(record, stored))
    } finally {
      isSaving = false
      savings++
    }
  }

  async function loadToSave(): Promise<Stored> {
    const stored = await loadSaved()
    checkOwner(account)
    if (!stored) throw new RequestFailure('unsent', 'The record is gone', { text: '内容已被删除，无法保存' })
    return stored
  }

  /** Merges the form with what others have stored. Gives whether the user was asked about something. */
  async function takeInOthers(form: Form, theirs: Form, check: () => boolean): Promise<boolean> {
    mergeForm(form, theirs)
    await nextTick() // the fields need the new values for their checks
    if (!check()) throw new Cancelled()
    return askAbout(form)
  }

  async function submit<Answer>(form: Form, send: (record: Form) => Promise<Answer>): Promise<Answer> {
    const record = copyOf(form)
    const { base } = originOf(form)
    try {
      const answer = await send(record)
      if (!isSame(record, base)) {
        const others = replaced.filter((one) => !isSame(one.form, record))
        replaced = [...others, { form: base, at: performance.now() }]
      }
      setOrigin(form, { base: record })
      return answer
    } catch (failure) {
      if (!isNotDone(failure) && !isSame(record, base)) setOrigin(form, { base, sent: record })
      throw failure
    }
  }

  function undo(): void {
    const form = formNow()
    if (form) fill(form, originOf(form).base)
  }

  return { open, loadToShow, mayRenew, renew, save, undo }
}
