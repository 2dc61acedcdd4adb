import { reactive, shallowReactive } from 'vue'
import { openOverlay } from './overlay'
import { Cancelled } from './cancelled'
import type { Screen } from './screens'

const defaultToastMs = 2_000

/** The one toast and the one loading indicator that are on screen. */
export const notices = reactive({
  toast: undefined as string | undefined,
  /** Counts the dialogs that have opened: each lies over what was told before. */
  dialogs: 0,
  /** All work for which the indicator stands, the latest last. */
  underWay: shallowReactive(new Set<{ text: string; isPaused: boolean }>()),
  get loading(): string | undefined {
    return [...this.underWay].findLast(({ isPaused }) => !isPaused)?.text
  },
})
let toastTimer: ReturnType<typeof setTimeout> | undefined
let toastMs = defaultToastMs

/** A short text at the bottom of the screen, in place of the one shown before. */
export function showToast(text: string, { durationMs = defaultToastMs }: { durationMs?: number } = {}): void {
  notices.toast = text
  toastMs = durationMs
  runToast()
}

/** A call or another app takes nothing of a text's time. */
function runToast(): void {
  clearTimeout(toastTimer)
  if (!document.hidden) toastTimer = setTimeout(hideToast, toastMs)
}
document.addEventListener('visibilitychange', runToast)

export function hideToast(): void {
  clearTimeout(toastTimer)
  notices.toast = undefined
}

/** Shows the indicator until this work has ended, whatever ends beside it. The screen behind it stays usable. */
export async function showLoading<Answer>(
  text: string,
  work: Promise<Answer> | (() => Promise<Answer>),
): Promise<Answer> {
  const notice = reactive({ text, isPaused: false })
  notices.underWay.add(notice)
  try {
    return await (typeof work === 'function' ? work() : work)
  } finally {
    notices.underWay.delete(notice)
  }
}

/** What waits for the user on another page is not under way there. Gives the way back. */
export function pauseLoading(): () => void {
  const paused = [...notices.underWay]
  const set = (isPaused: boolean): void => {
    for (const notice of paused) notice.isPaused = isPaused
  }
  set(true)
  return () => set(false)
}

export interface ModalOptions {
  title?: string
  content?: string
  /** Text with markup, as servers write it; stands below `content`. */
  html?: string
  confirmText?: string
  cancelText?: string
  showCancel?: boolean
  /** What is confirmed cannot be undone. */
  danger?: boolean
}

const modalDialog = () => import('./window/ModalDialog.vue')
const actionSheet = () => import('./window/ActionSheet.vue')

/** Once the first screen stands: a dialog must come also when the network has gone. */
export function loadDialogs(): void {
  Promise.all([modalDialog(), actionSheet()]).catch(console.warn)
}

export interface ActionSheetOptions {
  /** `look` where a choice stands out: in the theme colour, or in red for what destroys. */
  items: readonly (string | { text: string; look: 'theme' | 'danger' })[]
  title?: string
  /** What is read before the choice, as its writer has laid it out; however long it is, the choices stay in sight. */
  content?: string
}

/**
 * Asks a question; true when the user confirms, false when not (the back key included). A screen asks through its handle,
 * `useScreen()`.
 */
export async function showModal(options: ModalOptions, screen?: Screen): Promise<boolean> {
  const { default: ModalDialog } = await modalDialog()
  return openOverlay<boolean>(ModalDialog, options, screen).catch(onCancelled(false))
}

/** Gives the index of the chosen item; rejects with `Cancelled` when none is chosen. */
export async function showActionSheet(options: ActionSheetOptions, screen?: Screen): Promise<number> {
  const { default: ActionSheet } = await actionSheet()
  return openOverlay<number>(ActionSheet, options, screen)
}

const onCancelled =
  <Answer>(answer: Answer) =>
  (error: unknown): Answer => {
    if (error instanceof Cancelled) return answer
    throw error
  }
