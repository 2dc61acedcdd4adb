import { onScopeDispose, readonly, type Ref, ref, watch } from 'vue'

/** A part that does not come at all holds up nothing for longer. */
const patienceMs = 3_000

/**
 * True once what stands above is known: what was drawn below it before would move away under the finger. The user waits for
 * that from when `hasBegun`, but not for long.
 */
export function useSettled(isKnown: () => boolean, hasBegun = () => true): Readonly<Ref<boolean>> {
  const isSettled = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined
  const settle = () => {
    isSettled.value = true
  }

  watch(
    [isKnown, hasBegun],
    ([known, begun]) => {
      if (begun && known) settle()
      else if (begun) timer ??= setTimeout(settle, patienceMs)
    },
    { immediate: true },
  )
  onScopeDispose(() => clearTimeout(timer))
  return readonly(isSettled)
}
