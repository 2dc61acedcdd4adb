import { computed, shallowRef, watch } from 'vue'
import type { SignFissionInfo } from '@/api/signFission'
import { isNotDone } from '@/common/failure'
import { makeSure } from '@/common/makeSure'
import { useLoaded } from '@/mixin/useLoaded'
import { useServerDay } from '@/mixin/useToday'

/**
 * A user's progress towards the prize: the server's record, and what a sign-in has added since it was loaded. It is
 * loaded anew each day.
 */
export function useFissionInfo(load: () => Promise<SignFissionInfo>) {
  const loaded = useLoaded(load, { renewed: true })
  const changed = shallowRef<{ since?: SignFissionInfo; info: SignFissionInfo }>()
  const info = computed(() => (changed.value && changed.value.since === loaded.data ? changed.value.info : loaded.data))

  /**
   * Shows `next` in place of `before`. If another record has come meanwhile or is on its way, nobody knows whether it
   * has the change already: then it is loaded anew.
   */
  function change(before: SignFissionInfo, next: SignFissionInfo): void {
    if (info.value === before && loaded.status !== 'loading') changed.value = { since: loaded.data, info: next }
    else void loaded.reload()
  }

  /**
   * Sends a sign-in and gives the points it has brought. Undefined if the answer was lost and only the reloaded record
   * shows that it worked.
   */
  async function signIn(
    send: () => Promise<number>,
    isSigned: (info: SignFissionInfo) => boolean,
  ): Promise<number | undefined> {
    const isDone = async () => (await loaded.reload()) && !!loaded.data && isSigned(loaded.data)
    const points = await makeSure(send, isDone).catch((failure: unknown) => {
      if (isNotDone(failure)) void loaded.reload() // they may have signed in on another phone
      throw failure
    })
    return points === true ? undefined : points
  }

  watch(useServerDay(), loaded.reload)
  return { loaded, info, change, signIn }
}
