import { onScopeDispose, readonly, ref } from 'vue'
import { isExpected, RequestFailure, tellFailure } from '@/common/failure'
import { getAccount } from '@/common/storage'

/**
 * Wraps the work behind a button; to be called in setup. While it runs, and once the screen is closing, further taps do
 * nothing, so that nothing is sent twice. If it fails, the user is told why, unless they have been told already.
 * Mistakes in the code are thrown all the same.
 *
 * If they have left the screen meanwhile, they are still told when a server has failed, but not when a service of their
 * phone has. After their logout they are told nothing.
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
