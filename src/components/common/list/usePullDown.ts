import { onScopeDispose, shallowReactive } from 'vue'
import { isExpected } from '@/common/failure'
import { reportUncaughtError } from '@/platform/runtime'

export interface PullDown {
  readonly status: 'idle' | 'loading' | 'failed' | 'ready'
  reload(): void
}

/**
 * Gives `PullDown` what it needs. `load` loads everything that the screen shows. It has failed if it rejects or ends
 * with false, as `reload` of `useLoaded` does.
 */
export function usePullDown(load: () => Promise<unknown>): PullDown {
  let newest = 0
  const pull = shallowReactive({ status: 'idle' as PullDown['status'], reload: () => void run() })

  async function run(): Promise<void> {
    const mine = ++newest
    pull.status = 'loading'
    const isLoaded = await load().catch((error: unknown) => {
      console.warn('What was pulled down could not be loaded', error)
      if (!isExpected(error)) reportUncaughtError(error)
      return false
    })
    if (mine === newest) pull.status = isLoaded === false ? 'failed' : 'ready'
  }

  onScopeDispose(() => newest++)
  return pull
}
