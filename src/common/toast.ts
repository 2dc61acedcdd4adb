import { hideToast, notices, showToast } from '@/platform/dialogs'

const queueStepMs = 1_500
const queue: string[] = []
/** Runs while a text has its time on screen. */
let turn: ReturnType<typeof setTimeout> | undefined

/**
 * Shows a text at once, in place of any other. What waits is older news: a failure told after "保存成功" would have the user
 * enter everything once more.
 */
export function show(message: string | { title?: string } | null = ''): void {
  queue.length = 0
  beginTurn()
  showToast(typeof message === 'string' ? message : (message?.title ?? ''), { durationMs: 3_000 })
}

/**
 * For texts that may come in bursts: each has its time on screen, in order of arrival. One that waits already is not said again:
 * ten requests that fail in a tunnel would tell of it long after its end.
 */
export function orderShow(text?: string): void {
  if (!text || queue.includes(text)) return
  queue.push(text)
  if (turn === undefined) showNext()
}

/** What the user was told, or would be, has turned out to be wrong. */
export function takeBack(text: string): void {
  if (queue.includes(text)) queue.splice(queue.indexOf(text), 1)
  if (notices.toast === text) hideToast()
}

/** The user is back: what he was told meanwhile has its time now, before the failures that his return may bring. */
export function resume(): void {
  if (notices.toast !== undefined) beginTurn()
}

function showNext(): void {
  turn = undefined
  const text = queue.shift()
  if (text === undefined) return
  beginTurn()
  showToast(text)
}

function beginTurn(): void {
  clearTimeout(turn)
  turn = setTimeout(showNext, queueStepMs)
}
