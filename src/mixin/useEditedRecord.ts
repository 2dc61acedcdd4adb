import { nextTick, reactive, toRaw } from 'vue'
import { isNotDone, RequestFailure } from '@/common/failure'
import { copyOf, isSame } from '@/common/plainData'
import { checkOwner } from '@/common/requestFamily'
import { getAccount } from '@/common/storage'
import * as toast from '@/common/toast'
import { type Edited, isContested, partOf, withChanges } from '@/common/withChanges'
import { Cancelled } from '@/platform/cancelled'
import { pauseLoading } from '@/platform/dialogs'
import { useScreen } from '@/platform/page'
import type { useDraft } from './useDraft'
import { type Loaded, useLoaded } from './useLoaded'

type Load<Stored> = () => Promise<Stored | null | undefined>

interface Options<Stored, Form> {
  /** The record as the form has it, where that differs. */
  read?: (stored: Stored) => Form
  /** Fields that are chosen at once, such as the parts of a region: whoever changes one has chosen all. */
  together?: (form: Form) => readonly (readonly (keyof Form)[])[]
  /**
   * What means something only as a whole, such as a dose with its times a day, in words and by a key: where two people have
   * changed the same one, the user sees what comes of it before it is sent.
   */
  wholes?: (form: Form) => Readonly<Record<string, string>>
}

interface Saving {
  /** The form's own, by `useForm`: what others have changed has to pass it, too. */
  check?(): boolean
  /** It ends with the saving. */
  draft?: Pick<ReturnType<typeof useDraft>, 'found' | 'foundLists' | 'follow' | 'discard'>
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
  { read = (stored) => stored as unknown as Form, together = () => [], wholes = () => ({}) }: Options<Stored, Form>,
) {
  const screen = useScreen()
  const account = getAccount()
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
    const written = copyOf(edited)
    // What a draft has brought was written at an earlier opening, in what was `found` there.
    const opened: Form = { ...(openings.get(toRaw(edited)) ?? written), ...draft?.found }
    const mine = { opened, written, sent }
    const sinceDraft = { ...mine, opened: { ...opened, ...draft?.foundLists } }
    const changed = await merge(mine, now)
    openings.set(toRaw(edited), now)
    draft?.follow(now)
    if (!isSame(changed, written)) {
      Object.assign(edited, copyOf(changed)) // the user sees what others have changed
      await nextTick() // the fields check themselves
      if (!check()) throw new Cancelled()
    }
    if (!(await isWanted(changed, sinceDraft, now))) throw new Cancelled()
    checkOwner(account)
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

  async function merge(mine: Edited<Form>, now: Form): Promise<Form> {
    const rules = { together: [mine.opened, mine.written, now].flatMap(together) }
    const settled = new Map<string, string>()
    withChanges(mine, now, {
      ...rules,
      settle(text, theirs) {
        settled.set(text, theirs)
        return text
      },
    })
    for (const [text, theirs] of settled) {
      const question = { title: '其他人已将内容改为：', content: theirs, items: ['使用我填写的内容', '保留对方的内容'] }
      if ((await ask(() => screen.showActionSheet(question))) === 0) settled.set(text, text)
    }
    return withChanges(mine, now, { ...rules, settle: (text) => settled.get(text) ?? text })
  }

  async function isWanted(changed: Form, mine: Edited<Form>, now: Form): Promise<boolean> {
    const [theirs, after] = [wholes(now), wholes(changed)]
    const textOf = (key: string) => (version: Form) => wholes(version)[key]
    const keys = Object.keys({ ...wholes(mine.written), ...theirs })
    const contested = keys.filter((key) => isContested(partOf(mine, textOf(key)), theirs[key]))
    if (!contested.length) return true
    const outcome = (key: string) => `对方改为：\n${theirs[key] ?? '已删除'}\n保存后为：\n${after[key] ?? '已删除'}`
    const content = contested.map(outcome).join('\n\n')
    return ask(() => screen.showModal({ title: '其他人也作了修改', content, confirmText: '保存' }))
  }

  /** On a screen that has closed nobody can decide, and what is not saved is told. */
  async function ask<Answer>(question: () => Promise<Answer>): Promise<Answer> {
    if (!screen.isOpen()) {
      toast.show('其他人也修改了内容，您的修改没有保存')
      throw new Cancelled()
    }
    const goOn = pauseLoading()
    try {
      return await question()
    } finally {
      goOn()
    }
  }

  return { open, save }
}
