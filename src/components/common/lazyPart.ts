import { type Component, defineAsyncComponent, h, shallowRef } from 'vue'
import PartFailure from './PartFailure.vue'

/**
 * A part of a screen whose code comes only when it is wanted; where it does not come, the part offers a retry:
 *
 *     const GlucoseCurve = lazyPart(() => import('./GlucoseCurve.vue'))
 */
export function lazyPart<Part extends Component>(load: () => Promise<Part | { default: Part }>): Part {
  const retry = shallowRef<() => void>()

  return defineAsyncComponent({
    loader: load,
    loadingComponent: () => retry.value && h(PartFailure, { onRetry: retry.value }),
    onError(error, again) {
      console.warn('The code of a part could not be fetched', error)
      retry.value = () => {
        retry.value = undefined
        again()
      }
    },
  })
}
