import { onScopeDispose, readonly, ref } from 'vue'
import { Cancelled } from '@/platform/cancelled'

/**
 * The work behind a button, made in setup. A tap while it runs does nothing, nor does one on a screen that is closing, so
 * nothing is sent twice. A failed request ends it without a word: the request layer has told the user, and rejects with the
 * answer or a text. Errors of the program pass on.
 *
 *     const [save, isSaving] = useAction(async () => { await postNew(…) })
 */
export function useAction<Given extends unknown[]>(work: (...given: Given) => Promise<void>) {
  const isRunning = ref(false)
  let isOver = false
  onScopeDispose(() => {
    isOver = true
  })

  async function run(...given: Given): Promise<void> {
    if (isRunning.value || isOver) return
    isRunning.value = true
    try {
      await work(...given)
    } catch (failure) {
      if (failure instanceof Error && !(failure instanceof Cancelled)) throw failure
    } finally {
      isRunning.value = false
    }
  }

  return [run, readonly(isRunning)] as const
}
