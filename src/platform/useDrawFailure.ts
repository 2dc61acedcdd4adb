import { onErrorCaptured, readonly, ref } from 'vue'
import { reportUncaughtError } from './runtime'

/** The errors that leave a hole in the screen, as the framework names them: in words, or in a build by their number. */
const holes = /^(setup function|render function|component update|scheduler flush)$|#runtime-(0|1|14|15)$/
export const leavesHole = (kind: string): boolean => holes.test(kind)

let isClearing = false
/** Whether components are closing right now because one of them could not be drawn. */
export const isClearingFailure = (): boolean => isClearing

/** To be called by what takes them away. */
export function clearFailure(): void {
  isClearing = true
  setTimeout(() => {
    isClearing = false
  })
}

/**
 * Notices when something below the component that takes this in cannot be drawn, at first or later, because an odd answer
 * throws in its setup or its template. The component then shows a failure in its place. All other errors pass on.
 */
export function useDrawFailure() {
  const hasFailed = ref(false)

  onErrorCaptured((error, _, kind) => {
    if (!leavesHole(kind)) return
    hasFailed.value = true
    clearFailure()
    console.error('A part could not be drawn', error)
    reportUncaughtError(error)
    return false
  })

  return {
    hasFailed: readonly(hasFailed),
    /** Tries once more. */
    redraw() {
      hasFailed.value = false
    },
  }
}
