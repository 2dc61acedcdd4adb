import { onErrorCaptured, readonly, ref } from 'vue'
import { reportUncaughtError } from './runtime'

/**
 * The kinds of errors after which a component is not drawn. Vue names them in words, and in a production build by number.
 */
const drawingErrors = /^(setup function|render function|component update|scheduler flush)$|#runtime-(0|1|14|15)$/
export const preventsDrawing = (kind: string): boolean => drawingErrors.test(kind)

let isClearing = false
/** Whether components are closing right now because one of them could not be drawn. */
export const isClearingFailure = (): boolean => isClearing

/** To be called before the components are removed. */
export function clearFailure(): void {
  isClearing = true
  setTimeout(() => {
    isClearing = false
  })
}

/**
 * Notices when something below the calling component cannot be drawn, at first or later, because an odd answer makes its
 * setup or template throw. The component then shows a failure in its place. All other errors are passed on.
 */
export function useDrawFailure() {
  const hasFailed = ref(false)

  onErrorCaptured((error, _, kind) => {
    if (!preventsDrawing(kind)) return
    hasFailed.value = true
    clearFailure()
    console.error('A part could not be drawn', error)
    reportUncaughtError(error)
    return false
  })

  return {
    hasFailed: readonly(hasFailed),
    /** Draws the content once more. */
    redraw() {
      hasFailed.value = false
    },
  }
}
