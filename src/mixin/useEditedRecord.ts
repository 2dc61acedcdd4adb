import { nextTick, reactive, toRaw } from 'vue'
import { isNotDone, RequestFailure } from '@/common/failure'
import { copyOf, isSame } from '@/common/plainData'
import { withChanges } from '@/common/withChanges'
import { Cancelled } from '@/platform/cancelled'
import { pauseLoading } from '@/platform/dialogs'
import { useScreen } from '@/platform/page'
import type { useDraft } from './useDraft'
import { type Loaded, useLoaded } from './useLoaded'

type Load<Stored> = () => Promise<Stored | null | undefined>

interface Options<Stored, Form> {
  /** The record as the form has it, where that differs. */
  read?: (stored: Stored) => Form
  /** Fields that mean something only together, such as the parts of a region: whoever changes one has chosen all. */
  together?: (form: Form) => readonly (readonly FieldOf<Form>[])[]
}

/** Of the form itself, or of the records in its lists. */
type FieldOf<Form> =
  | keyof Form
  | { [Name in keyof Form]: Form[Name] extends readonly (infer Row extends object)[] ? keyof Row : never }[keyof Form]

interface Saving {
  /** The form's own, by `useForm`: what others have changed has to pass it, too. */
  check?(): boolean
  /** It ends with the saving. */
  draft?: Pick<ReturnType<typeof useDraft>, 'found' | 'follow' | 'discard'>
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
 */
export function useEditedRecord<Stored extends object, Form extends object = Stored>(
  load: Load<Stored>,
  options: Options<Stored, Form> = {},
) {
  const { open, save } = useEditing<Stored, Form>(() => record.data ?? undefined, load, options)
  const record: Loaded<Form | null> = useLoaded(
    async () => {
      const stored = await load()
      return stored ? open(stored) : stored
    },
    { editable: true },
  )
  return { record, save }
}

/**
 * The same where the form begins with a record that the screen before has handed over, as it was then. `load` looks it up anew,
 * if need be in its whole list:
 *
 *     const { form, save } = useEditedForm(known, async () => (await addresses()).find(({ ID }) => ID === known.ID))
 */
export function useEditedForm<Stored extends object, Form extends object = Stored>(
  known: Stored,
  load: (known: Stored) => ReturnType<Load<Stored>>,
  options: Options<Stored, Form> = {},
) {
  const { open, save } = useEditing<Stored, Form>(
    () => form,
    () => load(known),
    options,
  )
  const form = reactive(open(known)) as Form
  return { form, save }
}

function useEditing<Stored extends object, Form extends object>(
  form: () => Form | undefined,
  load: Load<Stored>,
  { read = (stored) => stored as unknown as Form, together = () => [] }: Options<Stored, Form>,
) {
  const screen = useScreen()
  /** Each form as it was opened. */
  const openings = new WeakMap<Form, Form>()
  /** What tries without an answer may have stored. */
  let sent: Form[] = []

  function open(stored: Stored): Form {
    const begun = copyOf(read(stored))
    openings.set(begun, copyOf(begun))
    return begun
  }

  async function save<Answer>(
    send: (record: Form, stored: Stored) => Promise<Answer>,
    { check = () => true, draft }: Saving = {},
  ): Promise<Answer> {
    const edited = form()
    if (!edited || !check()) throw new Cancelled()
    const stored = await load()
    if (!stored) throw new RequestFailure('unsent', 'The record is gone', { text: '内容已被删除，无法保存' })
    const now = copyOf(read(stored))
    const changed = await mergedWith(now, edited, draft?.found)
    openings.set(toRaw(edited), now)
    draft?.follow(now)
    if (!isSame(changed, copyOf(edited))) {
      Object.assign(edited, copyOf(changed)) // the user sees what others have changed
      await nextTick() // the fields check themselves
      if (!check()) throw new Cancelled()
    }
    try {
      const answer = await send(changed, stored)
      openings.set(toRaw(edited), changed)
      sent = []
      draft?.discard()
      return answer
    } catch (failure) {
      if (!isNotDone(failure)) sent.push(changed)
      throw failure
    }
  }

  /** What a draft has brought was written at an earlier opening, in what was `found` there. */
  async function mergedWith(now: Form, edited: Form, found?: object): Promise<Form> {
    const written = copyOf(edited)
    const mine = { opened: { ...(openings.get(toRaw(edited)) ?? written), ...found }, written, sent }
    const rules = { together: [mine.opened, written, now].flatMap(together) }
    const settled = new Map<string, string>()
    withChanges(mine, now, {
      ...rules,
      settle(text, theirs) {
        settled.set(text, theirs)
        return text
      },
    })
    for (const [text, theirs] of settled) settled.set(text, await choose(text, theirs))
    return withChanges(mine, now, { ...rules, settle: (text) => settled.get(text) ?? text })
  }

  async function choose(mine: string, theirs: string): Promise<string> {
    const goOn = pauseLoading()
    try {
      const choice = await screen.showActionSheet({
        title: '其他人已将内容改为：',
        content: theirs,
        items: ['使用我填写的内容', '保留对方的内容'],
      })
      return choice === 0 ? mine : theirs
    } finally {
      goOn()
    }
  }

  return { open, save }
}
