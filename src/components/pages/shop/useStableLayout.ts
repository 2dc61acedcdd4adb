import { onScopeDispose, readonly, type Ref, ref, watch } from 'vue'

/** A part that does not come at all holds up nothing for longer … */
const patienceMs = 3_000
/** … or, on a slow line, than so many times as long as what has come first. */
const patience = 3

/**
 * True once what stands above is known: what was drawn below it before would move away under the finger. The user waits for
 * that from when `hasBegun`, but not for long.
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
