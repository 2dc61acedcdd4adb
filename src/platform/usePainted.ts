import { onScopeDispose, readonly, type Ref, ref, watch } from 'vue'

/**
 * True once the user sees what is drawn first, which is there from the beginning or when `isDrawn` says so. What he does not
 * look for yet is asked for and drawn after that:
 *
 *     const isPainted = usePainted(() => product.data)
 */
export function usePainted(isDrawn: () => unknown = () => true): Readonly<Ref<boolean>> {
  const isPainted = ref(false)
  let frame = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  watch(
    isDrawn,
    (drawn) => {
      if (drawn && !frame) frame = requestAnimationFrame(() => (timer = setTimeout(() => (isPainted.value = true))))
    },
    { immediate: true },
  )
  onScopeDispose(() => {
    cancelAnimationFrame(frame)
    clearTimeout(timer)
  })
  return readonly(isPainted)
}
