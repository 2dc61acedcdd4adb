import { type ShallowRef, watch } from 'vue'

const touches = ['touchstart', 'touchmove', 'touchend', 'touchcancel'] as const

/**
 * The control kit lets the user pull a list only by its rows. With this, a short or empty list can also be pulled by
 * the blank space around them.
 */
export function usePullByBlank(
  list: Readonly<ShallowRef<HTMLElement | null>>,
  scroller: Readonly<ShallowRef<HTMLElement | undefined>>,
): void {
  function passOn(event: TouchEvent): void {
    const pulled = list.value?.getClientRects().length ? list.value.querySelector('.van-pull-refresh__track') : null
    const isBlank = pulled && event.target instanceof Element && event.target.contains(pulled)
    if (!isBlank) return
    const copy = Object.assign(new Event(event.type, { cancelable: event.cancelable }), { touches: event.touches })
    if (!pulled.dispatchEvent(copy)) event.preventDefault()
  }

  watch(
    scroller,
    (element, _, onCleanup) => {
      for (const name of touches) element?.addEventListener(name, passOn, { passive: name !== 'touchmove' })
      onCleanup(() => touches.forEach((name) => element?.removeEventListener(name, passOn)))
    },
    { immediate: true },
  )
}
