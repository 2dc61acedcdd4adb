import { showToast } from '@/platform/dialogs'

const queueStepMs = 1_500
const queue: string[] = []
let isQueueShown = false

/** Shows a text at once, in place of any other. */
export function show(message: string | { title?: string } | null = ''): void {
  showToast(typeof message === 'string' ? message : (message?.title ?? ''), { durationMs: 3_000 })
}

/** For texts that may come in bursts: each has its time on screen, in order of arrival. */
export function orderShow(text?: string): void {
  if (!text) return
  queue.push(text)
  if (!isQueueShown) showNext()
}

function showNext(): void {
  const text = queue.shift()
  isQueueShown = text !== undefined
  if (text === undefined) return
  setTimeout(showNext, queueStepMs)
  showToast(text)
}
