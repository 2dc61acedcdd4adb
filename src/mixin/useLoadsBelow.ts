import {
  computed,
  hasInjectionContext,
  inject,
  type InjectionKey,
  nextTick,
  onScopeDispose,
  provide,
  shallowReactive,
  watch,
} from 'vue'

/** One load of a component, or its failure to draw. */
interface Load {
  readonly status: string
  reload(): unknown
}

const loadsKey: InjectionKey<Set<Load>> = Symbol('loads')

/** Called by every `useLoaded`: reports its load to the nearest component above that uses `useLoadsBelow`. */
export function joinLoads(load: Load): void {
  const loads = hasInjectionContext() ? inject(loadsKey, undefined) : undefined
  if (!loads) return
  loads.add(load)
  onScopeDispose(() => loads.delete(load))
}

/**
 * Treats all loads of the components below this one as one:
 *
 *     const cards = useLoadsBelow()
 *     const pull = usePullDown(cards.reload)
 */
export function useLoadsBelow() {
  const loads = shallowReactive(new Set<Load>())
  provide(loadsKey, loads)
  const have = (status: string): boolean => [...loads].some((load) => load.status === status)
  const areLoading = computed(() => have('loading'))

  /**
   * Waits until nothing loads any more, including components that have appeared meanwhile. Gives whether all of it
   * succeeded.
   */
  async function ended(): Promise<boolean> {
    await nextTick() // by then, new components have begun to load
    if (areLoading.value) await new Promise((resolve) => watch(areLoading, resolve, { flush: 'post', once: true }))
    return !have('failed')
  }

  return {
    ended,
    reload(): Promise<boolean> {
      for (const load of loads) void load.reload()
      return ended()
    },
    haveFailed: () => have('failed'),
  }
}
