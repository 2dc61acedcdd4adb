import { markRaw, shallowReactive, type Component } from 'vue'
import { Cancelled } from './cancelled'

/** Something that lies over the screens until the user has answered it. */
interface Overlay {
  id: number
  component: Component
  props: object
  done(result: unknown): void
  cancel(): void
}

export const overlays = shallowReactive<Overlay[]>([])
let lastId = 0

/**
 * Shows a component over all screens. It emits `done` with its result, or `cancel`; the back key cancels it as well.
 * Cancelling rejects with `Cancelled`.
 */
export function openOverlay<Result>(component: Component, props: object = {}): Promise<Result> {
  return new Promise((resolve, reject) => {
    const id = ++lastId
    const close = (): void => {
      const at = overlays.findIndex((overlay) => overlay.id === id)
      if (at >= 0) overlays.splice(at, 1)
    }
    overlays.push({
      id,
      component: markRaw(component),
      props,
      done(result) {
        close()
        resolve(result as Result)
      },
      cancel() {
        close()
        reject(new Cancelled())
      },
    })
  })
}
