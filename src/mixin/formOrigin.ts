import { toRaw } from 'vue'
import { copyOf, isSame } from '@/common/plainData'

/** What the app knows of a form besides its content. */
export interface Origin<Form> {
  /** What was stored when the app last filled the form. What differs from it, the user has changed. */
  base: Form
  /** What was sent without an answer, so that the server may have stored it. */
  sent?: Form
  unconfirmed?: Unconfirmed
}

/**
 * What the user has to confirm before it is stored, since others have changed it, too:
 *
 *     { dose: {} }                 // they have not been asked yet
 *     { dose: { refused: '10' } }  // they have refused a dose of 10: another one needs no question
 *
 * `mergeForm` finds it and `useMergeQuestions` asks.
 */
export type Unconfirmed = Readonly<Record<string, { refused?: string }>>

const origins = new WeakMap<object, Origin<object>>()
/** Writes the draft of a form, if it has one. `setOrigin` calls it, so that the draft never lags behind. */
export const draftWriters = new WeakMap<object, () => void>()

/** The origin of a form. One that the app has not filled begins with what stands in it. */
export const originOf = <Form extends object>(form: Form): Origin<Form> =>
  (origins.get(toRaw(form)) as Origin<Form> | undefined) ?? setOrigin(form, { base: copyOf(form) })

export function setOrigin<Form extends object>(form: Form, origin: Origin<Form>): Origin<Form> {
  origins.set(toRaw(form), origin)
  draftWriters.get(toRaw(form))?.()
  return origin
}

/** Whether the form has something that is not certainly stored: a change of the user's, or what was sent without an answer. */
export function hasChanges(form: object): boolean {
  const { base, sent } = originOf(form)
  return !!sent || !isSame(form, base)
}

/** Gives a form another content. It stays the same object, since its screen and its draft hold on to it. */
export function fill<Form extends object>(form: Form, content: Form, origin: Origin<Form> = { base: content }): void {
  for (const field in form) if (!(field in content)) Reflect.deleteProperty(form, field)
  for (const field in content) if (!isSame(form[field], content[field])) form[field] = copyOf(content[field])
  setOrigin(form, origin)
}
