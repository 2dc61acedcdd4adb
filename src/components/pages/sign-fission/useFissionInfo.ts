import { computed, shallowRef } from 'vue'
import type { SignFissionInfo } from '@/api/signFission'
import { useLoaded } from '@/mixin/useLoaded'

/** How far somebody has come, as the server says it, and with what a sign-in has added since then. */
export function useFissionInfo(load: () => Promise<SignFissionInfo>) {
  const loaded = useLoaded(load)
  const changed = shallowRef<{ since?: SignFissionInfo; info: SignFissionInfo }>()
  const info = computed(() => (changed.value && changed.value.since === loaded.data ? changed.value.info : loaded.data))

  function change(next: SignFissionInfo): void {
    changed.value = { since: loaded.data, info: next }
  }

  return { loaded, info, change }
}
