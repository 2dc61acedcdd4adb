import * as toast from '@/common/toast'
import { Cancelled } from '@/platform/cancelled'
import { pauseLoading } from '@/platform/dialogs'
import { useScreen } from '@/platform/page'
import { fill, originOf, setOrigin } from './formOrigin'
import { inWords, isFreeText, replaceTexts, rulesOf, textsIn } from './mergeForm'

/** Lets the user decide where others have changed the same thing. */
export function useMergeQuestions() {
  const screen = useScreen()

  /**
   * Asks about all that `mergeForm` has left to confirm, and puts the answers into the form. Gives whether there was a question;
   * rejects with `Cancelled` if the user refuses the result.
   */
  async function askAbout(form: object): Promise<boolean> {
    if (!Object.keys(originOf(form).unconfirmed ?? {}).length) return false
    await chooseTexts(form)
    await confirmWholes(form)
    return true
  }

  /** Both have rewritten the same text: the user chooses one. */
  async function chooseTexts(form: object): Promise<void> {
    const { base: theirs, unconfirmed = {} } = originOf(form)
    const { freeTexts } = rulesOf(form)
    const theirTexts = textsIn(theirs, freeTexts)
    const chosen = new Map<string, string>()
    for (const key of Object.keys(unconfirmed).filter(isFreeText)) {
      const text = theirTexts[key] ?? ''
      const items = ['使用我填写的内容', '保留对方的内容']
      const question = { title: '其他人已将内容改为：', content: inWords(text), items }
      if ((await ask(() => screen.showActionSheet(question))) === 1) chosen.set(key, text)
    }
    const content = replaceTexts(form, freeTexts, (text, key) => chosen.get(key) ?? text)
    const others = Object.entries(unconfirmed).filter(([key]) => !isFreeText(key))
    fill(form, content, { base: theirs, unconfirmed: Object.fromEntries(others) })
  }

  /** What comes of both people's changes is shown to the user before it is stored. */
  async function confirmWholes(form: object): Promise<void> {
    const { base: theirs, unconfirmed = {} } = originOf(form)
    const keys = Object.keys(unconfirmed)
    if (!keys.length) return
    const { wholes } = rulesOf(form)
    const [now, after] = [wholes(theirs), wholes(form)]
    const outcomes = keys.map((key) => ({ now: inWords(now[key]), after: inWords(after[key]) }))
    const question = { title: '其他人也作了修改', content: contentOf(outcomes), confirmText: '保存' }
    const isAccepted = await ask(() => {
      const refused = Object.fromEntries(keys.map((key) => [key, { refused: inWords(after[key]) }]))
      setOrigin(form, { base: theirs, unconfirmed: refused }) // until they accept it
      return screen.showModal(question)
    })
    if (!isAccepted) throw new Cancelled()
    setOrigin(form, { base: theirs })
  }

  /** Asks the user. If the screen has closed, they cannot decide any more, so they are told that nothing was saved. */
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

  return askAbout
}

/** Says of each value once what others have made of it, and what would be stored. */
function contentOf(outcomes: readonly { now: string; after: string }[]): string {
  const texts = [...new Set(outcomes.map(({ now }) => now))].map((now) => {
    const results = outcomes.filter((one) => one.now === now).map(({ after }) => after)
    const left = results.filter((after) => after !== inWords(undefined)) // a renamed drug is not deleted
    return `对方改为：\n${now}\n保存后为：\n${[...new Set(left.length ? left : results)].join('\n')}`
  })
  return texts.join('\n\n')
}
