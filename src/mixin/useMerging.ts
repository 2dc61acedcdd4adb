import * as toast from '@/common/toast'
import { type Edited, foundBefore, partOf, withChanges } from '@/common/withChanges'
import { Cancelled } from '@/platform/cancelled'
import { pauseLoading } from '@/platform/dialogs'
import { useScreen } from '@/platform/page'

/** What a form says of its fields, for the case that somebody else changes the same record meanwhile. */
export interface MergeRules<Form> {
  /**
   * What people write in their own words, at any depth of the form, however short: "青霉素过敏" must not go because somebody has
   * corrected the same remark. Of all else that two have changed the later one counts.
   */
  freeTexts?: readonly TextIn<Form>[]
  /** Fields that are chosen at once, such as the parts of a region: whoever changes one has chosen all. */
  together?: (form: Form) => readonly (readonly (keyof Form)[])[]
  /**
   * For rows that two people may add at the same time, such as one drug: gives the user's form with the ids that those rows have
   * in the record `now`, so that they are merged, and not stored beside each other.
   */
  shareRows?: (written: Form, opened: Form, now: Form) => Form
  /**
   * What means something only as a whole, such as a dose with its times a day, in words and by a key: where two people have
   * changed the same one, the user sees what comes of it before it is sent.
   */
  wholes?: (form: Form) => Wholes
}

type TextIn<Value> = Value extends readonly (infer Row)[]
  ? TextIn<Row>
  : Value extends object
    ? {
        [Name in keyof Value & string]: NonNullable<Value[Name]> extends string ? Name : TextIn<Value[Name]>
      }[keyof Value & string]
    : never

/** Each in words, by its key. */
export type Wholes = Readonly<Record<string, string>>

const inWords = (whole: string | undefined): string => whole || '已删除'

/** Merges what the user has changed into what others have stored, and lets him decide where both have changed the same. */
export function useMerging<Form extends object>({
  freeTexts,
  together = () => [],
  shareRows = (written) => written,
  wholes = () => ({}),
}: MergeRules<Form>) {
  const screen = useScreen()

  /** The record `now` with the user's changes. Of each free text that two have rewritten he says which one stays. */
  async function merge(edited: Edited<Form>, now: Form): Promise<{ merged: Form; hasAsked: boolean }> {
    const mine = { ...edited, written: shareRows(edited.written, edited.opened, now) }
    const rules = { freeTexts, together: [mine.opened, mine.written, now].flatMap(together) }
    const rewritten: { own: string; theirs: string }[] = []
    withChanges(mine, now, {
      ...rules,
      settle(own, theirs) {
        rewritten.push({ own, theirs })
        return own
      },
    })
    const chosen: string[] = []
    for (const { own, theirs } of rewritten) {
      const items = ['使用我填写的内容', '保留对方的内容']
      const question = { title: '其他人已将内容改为：', content: inWords(theirs), items }
      chosen.push((await ask(() => screen.showActionSheet(question))) === 0 ? own : theirs)
    }
    const merged = withChanges(mine, now, { ...rules, settle: (own) => chosen.shift() ?? own })
    return { merged, hasAsked: !!rewritten.length }
  }

  /**
   * The wholes that would come of two people, as they will be: somebody else has changed them, and `merged` has something else.
   * `unconfirmed` are those that the user has seen so before, and has not accepted.
   */
  function mixedWholes(mine: Edited<Form>, now: Form, merged: Form, unconfirmed: Wholes = {}): Wholes {
    const [theirs, after] = [wholes(now), wholes(merged)]
    const isMixed = (key: string): boolean => {
      const whole = partOf(mine, (version) => wholes(version)[key])
      const isChangedByOthers = theirs[key] !== foundBefore(whole, theirs[key])
      return theirs[key] !== after[key] && (isChangedByOthers || unconfirmed[key] === inWords(after[key]))
    }
    const keys = Object.keys({ ...theirs, ...after }).filter(isMixed)
    return Object.fromEntries(keys.map((key) => [key, inWords(after[key])]))
  }

  /** Ends once the user wants it as it will be; else he has cancelled. */
  async function confirm(mixed: Wholes, now: Form): Promise<void> {
    const theirs = wholes(now)
    const outcomes = Object.entries(mixed).map(
      ([key, after]) => `对方改为：\n${inWords(theirs[key])}\n保存后为：\n${after}`,
    )
    const question = { title: '其他人也作了修改', content: outcomes.join('\n\n'), confirmText: '保存' }
    if (!(await ask(() => screen.showModal(question)))) throw new Cancelled()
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

  return { merge, mixedWholes, confirm }
}
