import { ref } from 'vue'

/** A finger has to move this far before it is clear whether it swipes or scrolls. */
const slopPx = 8
const flickPxPerMs = 0.3
/** A swipe this far turns the page. On a narrow phone a third of its width is enough. */
const farPx = 200

/** Whether the finger moves something else that goes sideways by itself, such as a strip of pictures. */
function isTaken({ target, currentTarget }: TouchEvent): boolean {
  for (let element = target as Element | null; element && element !== currentTarget; element = element.parentElement) {
    if (element.matches('.van-swipe')) return true
    if (element.scrollWidth > element.clientWidth && /auto|scroll/.test(getComputedStyle(element).overflowX))
      return true
  }
  return false
}

/**
 * Moves pages that lie side by side along with a finger. If it goes far or fast, `turn` is called: with 1 for the page
 * on the right, with -1 for the one on the left.
 */
export function useSideSwipe(turn: (by: 1 | -1) => void) {
  /** How far the finger has moved to the right, in px. */
  const distance = ref(0)
  let touching: { x: number; y: number; at: number; is?: 'swipe' | 'scroll' } | undefined

  function start(event: TouchEvent): void {
    const {
      touches: [touch, second],
      timeStamp: at,
    } = event
    distance.value = 0
    touching = touch && !second && !isTaken(event) ? { x: touch.clientX, y: touch.clientY, at } : undefined
  }

  function move({ touches: [touch] }: TouchEvent): void {
    if (!touching || !touch) return
    const [x, y] = [touch.clientX - touching.x, touch.clientY - touching.y].map(Math.abs) as [number, number]
    if (Math.max(x, y) > slopPx) touching.is ??= x > y ? 'swipe' : 'scroll'
    if (touching.is === 'swipe') distance.value = touch.clientX - touching.x
  }

  function end({ type, timeStamp, currentTarget }: TouchEvent): void {
    const moved = distance.value
    const speed = Math.abs(moved) / (timeStamp - (touching?.at ?? 0))
    const isFar = Math.abs(moved) > Math.min(farPx, (currentTarget as Element).clientWidth / 3)
    distance.value = 0
    touching = undefined
    if (type === 'touchend' && moved && (isFar || speed > flickPxPerMs)) turn(moved < 0 ? 1 : -1)
  }

  return { distance, start, move, end }
}
