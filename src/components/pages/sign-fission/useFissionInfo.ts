import { computed, shallowRef, watch } from 'vue'
import type { SignFissionInfo } from '@/api/signFission'
import { isNotDone } from '@/common/failure'
import { makeSure } from '@/common/makeSure'
import { useLoaded } from '@/mixin/useLoaded'
import { useServerDay } from '@/mixin/useToday'

/** How far somebody has come, as the server says it, and with what a sign-in has added since then. Each day begins anew. */
export function useFissionInfo(load: () => Promise<SignFissionInfo>) {
  const loaded = useLoaded(load, { renewed: true })
  const changed = shallowRef<{ since?: SignFissionInfo; info: SignFissionInfo }>()
  const info = computed(() => (changed.value && changed.value.since === loaded.data ? changed.value.info : loaded.data))

  /** `next` is made of `before`. A record that has come since then, or is on its way, may know of the change or not. */
  function change(before: SignFissionInfo, next: SignFissionInfo): void {
    if (info.value === before && loaded.status !== 'loading') changed.value = { since: loaded.data, info: next }
    else void loaded.reload()
  }

  /** Sends a sign-in. Gives what it has brought; undefined where only a later look has shown that it worked. */
  async function signIn(
    send: () => Promise<number>,
    isSigned: (info: SignFissionInfo) => boolean,
  ): Promise<number | undefined> {
    const isDone = async () => (await loaded.reload()) && !!loaded.data && isSigned(loaded.data)
    const points = await makeSure(send, isDone).catch((failure: unknown) => {
      if (isNotDone(failure)) void loaded.reload() // he may have signed in on another phone
      throw failure
    })
    return points === true ? undefined : points
  }

  watch(useServerDay(), loaded.reload)
  return { loaded, info, change, signIn }
}
