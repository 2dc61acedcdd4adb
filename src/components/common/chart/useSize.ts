import { onBeforeUnmount, onMounted, shallowRef, type ShallowRef } from 'vue'

/** The size of a box in pixels. */
export interface Size {
  width: number
  height: number
  /** The font size. */
  em: number
}

/** Follows the size of a box. All values are 0 while it is hidden. */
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
