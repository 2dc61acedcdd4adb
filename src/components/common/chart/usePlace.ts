import { computed, ref, watch } from 'vue'
import type { Chart } from './chart'
import { type Spot, spotsOf } from './spots'

/** The category or slice that the bubble is about. A second tap closes it. */
export function usePlace(chart: () => Chart) {
  const at = ref<number>()
  const close = (): void => {
    at.value = undefined
  }
  watch(chart, close)

  return {
    picked: computed((): Spot | undefined => spotsOf(chart()).find((spot) => spot.at === at.value)),
    pick(place: number): void {
      at.value = place === at.value ? undefined : place
    },
    close,
  }
}
