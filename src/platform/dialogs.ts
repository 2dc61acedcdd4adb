import { reactive, shallowReactive } from 'vue'
import { openOverlay } from './overlay'
import { Cancelled } from './cancelled'
import type { Screen } from './screens'

const defaultToastMs = 2_000

/** The one toast and the one loading indicator that are on screen. */
export const notices = reactive({
  toast: undefined as string | undefined,
  /** How many dialogs have opened so far. Each new one covers the toast, which is then drawn anew above it. */
  dialogs: 0,
  /** All work for which the indicator stands, the latest last. */
  underWay: shallowReactive(new Set<{ text: string; isPaused: boolean }>()),
  get loading(): string | undefined {
    return [...this.underWay].findLast(({ isPaused }) => !isPaused)?.text
  },
})
/** The texts shown since the last moment without a toast, the latest last. Each one was replaced by the next. */
const told: string[] = []
let toastTimer: ReturnType<typeof setTimeout> | undefined
let toastMs = defaultToastMs

/** A short text at the bottom of the screen, in place of the one shown before. */
export function showToast(text: string, { durationMs = defaultToastMs }: { durationMs?: number } = {}): void {
  told.push(text)
  notices.toast = text
  toastMs = durationMs
  runToast()
}

/** The time of a text runs only while the app can be seen, so a phone call does not hide it. */
function runToast(): void {
  clearTimeout(toastTimer)
  if (!document.hidden) toastTimer = setTimeout(hideToast, toastMs)
}
document.addEventListener('visibilitychange', runToast)

export function hideToast(): void {
  clearTimeout(toastTimer)
  told.length = 0
  notices.toast = undefined
}

/**
 * Takes back a toast that has turned out to be wrong. If it had replaced another one, that one is shown again for its
 * full time. If somebody else has shown the same text meanwhile, the text stays.
 */
export function takeToastBack(text: string): void {
  const place = told.lastIndexOf(text)
  if (place >= 0) told.splice(place, 1)
  const left = told.at(-1)
  if (left === undefined) return hideToast()
  if (left === notices.toast) return
  notices.toast = left
  runToast()
}

/** Shows the indicator until this work has ended, even if other work ends first. The screen behind stays usable. */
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

/**
 * Hides the indicator of the work under way while that work waits for an answer of the user. Returns the function that shows
 * it again.
 */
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
  /** The action cannot be undone once it is confirmed. */
  danger?: boolean
}

const modalDialog = () => import('./window/ModalDialog.vue')
const actionSheet = () => import('./window/ActionSheet.vue')

/** Fetches the dialogs' code in advance, so that a question can be asked without a network, too. */
export function loadDialogs(): void {
  Promise.all([modalDialog(), actionSheet()]).catch(console.warn)
}

export interface ActionSheetOptions {
  /** `look` makes a choice stand out: in the theme colour, or in red if it destroys something. */
  items: readonly (string | { text: string; look: 'theme' | 'danger' })[]
  title?: string
  /** A text above the choices, with its own line breaks. A long one scrolls, so that the choices stay in sight. */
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
