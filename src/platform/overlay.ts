import { markRaw, shallowReactive, type Component } from 'vue'
import { Cancelled } from './cancelled'
import { livingScreens, type Screen } from './screens'

/** Something that lies over the screens until the user has answered or cancelled it. */
interface Overlay {
  id: number
  component: Component
  props: object
  /** The screen that asks. The overlay is only shown while this screen is the top one, and closes with it. */
  screen?: Screen | undefined
  done(result: unknown): void
  cancel(): void
}

export const overlays = shallowReactive<Overlay[]>([])
let lastId = 0

/**
 * Shows a component over all screens. It emits `done` with its result, or `cancel`; the back key cancels it as well.
 * Cancelling rejects with `Cancelled`.
 */
export function openOverlay<Result>(component: Component, props: object = {}, screen?: Screen): Promise<Result> {
  return new Promise((resolve, reject) => {
    if (screen && !livingScreens().includes(screen)) return reject(new Cancelled())
    const id = ++lastId
    const close = (): void => {
      offUnload?.()
      const at = overlays.findIndex((overlay) => overlay.id === id)
      if (at >= 0) overlays.splice(at, 1)
    }
    const cancel = (): void => {
      close()
      reject(new Cancelled())
    }
    const offUnload = screen?.hooks.once('unload', cancel)
    overlays.push({
      id,
      component: markRaw(component),
      props,
      screen,
      done(result) {
        close()
        resolve(result as Result)
      },
      cancel,
    })
  })
}
