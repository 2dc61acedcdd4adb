import { notices, showToast, takeToastBack } from '@/platform/dialogs'

const queueStepMs = 1_500
/** The texts that wait for their turn, each with the number of callers that have asked for it. */
const queue = new Map<string, number>()
/** Runs while a text has its time on screen. */
let turn: ReturnType<typeof setTimeout> | undefined

/**
 * Shows a text at once, in place of any other, and drops the texts that wait: they are older. If an old failure appeared
 * after "保存成功", the user would enter everything again.
 */
export function show(message: string | { title?: string } | null = ''): void {
  queue.clear()
  beginTurn()
  showToast(typeof message === 'string' ? message : (message?.title ?? ''), { durationMs: 3_000 })
}

/**
 * For texts that may come in bursts: each is shown for its full time, in the order of arrival. A text that waits already is
 * not added again, or ten requests that fail in a tunnel would be reported long after its end.
 */
export function orderShow(text?: string): void {
  if (!text) return
  queue.set(text, (queue.get(text) ?? 0) + 1)
  if (turn === undefined) showNext()
}

/**
 * Takes back one showing of a text that has turned out to be wrong or unnecessary. If other callers have asked for the same
 * text, it stays.
 */
export function takeBack(text: string): void {
  const tellers = queue.get(text)
  if (tellers === undefined) takeToastBack(text)
  else if (tellers > 1) queue.set(text, tellers - 1)
  else queue.delete(text)
}

/**
 * Called when the user returns to the app: texts that came while they were away are shown now, before the failures that
 * their return may bring.
 */
export function resume(): void {
  if (notices.toast !== undefined) beginTurn()
}

function showNext(): void {
  turn = undefined
  const [text] = queue.keys()
  if (text === undefined) return
  queue.delete(text)
  beginTurn()
  showToast(text)
}

function beginTurn(): void {
  clearTimeout(turn)
  turn = setTimeout(showNext, queueStepMs)
}
