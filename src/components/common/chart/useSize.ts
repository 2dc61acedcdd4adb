import { onBeforeUnmount, onMounted, shallowRef, type ShallowRef } from 'vue'

/** A box in pixels. */
export interface Size {
  width: number
  height: number
  /** The size of its text. */
  em: number
}

/** The size of a box as it changes; a hidden box has none. */
export function useSize(box: Readonly<ShallowRef<HTMLElement | null>>): ShallowRef<Size> {
  const size = shallowRef<Size>({ width: 0, height: 0, em: 0 })
  const observer = new ResizeObserver(([entry]) => {
    if (!entry) return
    const { width, height } = entry.contentRect
    size.value = { width, height, em: parseFloat(getComputedStyle(entry.target).fontSize) }
  })
  onMounted(() => {
    if (box.value) observer.observe(box.value)
  })
  onBeforeUnmount(() => observer.disconnect())
  return size
}
