import { onScopeDispose, readonly, ref } from 'vue'
import { isExpected, RequestFailure, tellFailure } from '@/common/failure'
import { getAccount } from '@/common/storage'

/**
 * The work behind a button, made in setup. A tap while it runs does nothing, nor does one on a screen that is closing, so
 * nothing is sent twice. When it fails, the user is told why, unless he knows; errors of the program pass on all the same.
 * Where he has left the screen meanwhile, he still hears that a server has not done what he wanted, and nothing of his phone's
 * services; after his logout nobody hears of it.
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
    const account = getAccount()
    const isLoggedOut = () => !!account && account !== getAccount()
    try {
      await work(...given)
    } catch (failure) {
      if (!isOver || (failure instanceof RequestFailure && !isLoggedOut())) tellFailure(failure)
      if (!isExpected(failure)) throw failure
    } finally {
      isRunning.value = false
    }
  }

  return [run, readonly(isRunning)] as const
}
