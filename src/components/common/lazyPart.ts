import { type Component, defineAsyncComponent, h, shallowRef } from 'vue'
import { followUpdate } from '@/platform/runtime'
import PartFailure from './PartFailure.vue'

/**
 * A part of a screen whose code is loaded only when it is drawn. If that fails, a retry is shown in its place. A dialog has
 * no place of its own, so with `floats` the retry floats over the screen.
 *
 *     const GlucoseCurve = lazyPart(() => import('./GlucoseCurve.vue'))
 *     const GiftPackDialog = lazyPart(() => import('./GiftPackDialog.vue'), { floats: true })
 */
export function lazyPart<Part extends Component>(
  load: () => Promise<Part | { default: Part }>,
  { floats = false } = {},
): Part {
  const retry = shallowRef<() => void>()

  return defineAsyncComponent({
    loader: load,
    loadingComponent: () => retry.value && h(PartFailure, { floats, onRetry: retry.value }),
    onError(error, again, _, tries) {
      console.warn('The code of a part could not be fetched', error)
      if (tries > 1) void followUpdate()
      retry.value = () => {
        retry.value = undefined
        again()
      }
    },
  })
}
