import { platformName } from '@/platform/system'

/** What the view that broadcasts the counselor's camera offers to the page in it. */
interface NativeView {
  /** Android. */
  android?: { refreshRomPersonCount(count: number): void; closeZhibo(): void }
  /** An iPhone. */
  webkit?: { messageHandlers?: Record<'changePersonNum' | 'closeLive', { postMessage(message: object): void }> }
}
const view = globalThis as NativeView

export function tellViewerCount(personNumber: number): void {
  if (platformName() === 'ios') view.webkit?.messageHandlers?.changePersonNum.postMessage({ personNumber })
  else view.android?.refreshRomPersonCount(personNumber)
}

export function tellEnd(): void {
  if (platformName() === 'ios') view.webkit?.messageHandlers?.closeLive.postMessage({ cmd: 'close' })
  else view.android?.closeZhibo()
}
