import { onScopeDispose, readonly, type Ref, ref, watch } from 'vue'

/**
 * Becomes true when the user sees the most important content: at once, or when `isDrawn` says that it is there. All
 * else is loaded and drawn after that:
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
