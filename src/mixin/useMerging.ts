import * as toast from '@/common/toast'
import { type Edited, foundBefore, partOf, withChanges } from '@/common/withChanges'
import { Cancelled } from '@/platform/cancelled'
import { pauseLoading } from '@/platform/dialogs'
import { useScreen } from '@/platform/page'

/** What `useMerging` has to know about the fields of a form. */
export interface MergeRules<Form> {
  /**
   * The names of texts that people write in their own words, at any depth of the form. If the user and somebody else have
   * rewritten the same one, the user is asked which one stays: "青霉素过敏" must not be lost because somebody has corrected the
   * remark. For all other fields the later change counts.
   */
  freeTexts?: readonly TextIn<Form>[]
  /**
   * Groups of fields that are chosen together, such as the parts of a region: if one has changed, all of them count as
   * changed.
   */
  together?: (form: Form) => readonly (readonly (keyof Form)[])[]
  /**
   * For rows that two people may add at the same time, such as the same drug. Gives the user's form with the ids that these
   * rows have in the record `now`. So they are merged, and not stored twice. `mine.opened` is what he saw when he wrote.
   */
  shareRows?: (mine: Edited<Form>, now: Form) => Form
  /**
   * Values that mean something only together, such as a dose and how often it is taken: their texts, by a key. If the result
   * would be a mixture of two people's changes, the user sees it before it is sent.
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

/** The text of each, by its key. */
export type Wholes = Readonly<Record<string, string>>

const inWords = (whole: string | undefined): string => whole || '已删除'

/** Merges what the user has changed into what others have stored, and lets him decide where both have changed the same. */
export function useMerging<Form extends object>({
  freeTexts,
  together = () => [],
  shareRows = ({ written }) => written,
  wholes = () => ({}),
}: MergeRules<Form>) {
  const screen = useScreen()

  /**
   * Gives the record `now` with the user's changes. For each free text that both have rewritten, he is asked which one
   * stays.
   */
  async function merge(
    edited: Edited<Form>,
    now: Form,
    seen: Edited<Form>,
  ): Promise<{ merged: Form; hasAsked: boolean }> {
    const mine = { ...edited, written: shareRows(seen, now) }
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
   * Finds the wholes that would be a mixture: somebody else has changed them, and the result in `merged` differs from his.
   * `unconfirmed` are mixtures that the user has seen before and has not accepted.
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

  /** Shows the user the mixtures. Ends when he accepts them, and otherwise rejects with `Cancelled`. */
  async function confirm(mixed: Wholes, now: Form): Promise<void> {
    const theirs = wholes(now)
    const changes = Object.entries(mixed).map(([key, after]) => ({ change: inWords(theirs[key]), after }))
    const outcomes = [...new Set(changes.map(({ change }) => change))].map((change) => {
      const results = changes.filter((one) => one.change === change).map(({ after }) => after)
      const left = results.filter((after) => after !== inWords(undefined)) // a drug with a new name is not gone
      return `对方改为：\n${change}\n保存后为：\n${[...new Set(left.length ? left : results)].join('\n')}`
    })
    const question = { title: '其他人也作了修改', content: outcomes.join('\n\n'), confirmText: '保存' }
    if (!(await ask(() => screen.showModal(question)))) throw new Cancelled()
  }

  /** Asks the user. If the screen has closed, he cannot decide any more, so he is told that nothing was saved. */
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
