import { onScopeDispose, readonly, type Ref, ref, watch } from 'vue'

/** If a part does not load, the rest of the page waits for it no longer than this … */
const patienceMs = 3_000
/** … or, on a slow line, than this many times the time that the page took until `hasBegun`. */
const patience = 3

/**
 * True once everything above a place on the page has loaded (`isKnown`). What was drawn there earlier would move away
 * under the finger. The wait counts from `hasBegun`, and it is not long.
 */
export function useStableLayout(isKnown: () => boolean, hasBegun: () => boolean): Readonly<Ref<boolean>> {
  const isLayoutStable = ref(false)
  const openedAt = Date.now()
  let timer: ReturnType<typeof setTimeout> | undefined
  const markStable = () => {
    isLayoutStable.value = true
  }

  watch(
    [isKnown, hasBegun],
    ([known, begun]) => {
      if (begun && known) markStable()
      else if (begun) timer ??= setTimeout(markStable, Math.max(patienceMs, patience * (Date.now() - openedAt)))
    },
    { immediate: true },
  )
  onScopeDispose(() => clearTimeout(timer))
  return readonly(isLayoutStable)
}
