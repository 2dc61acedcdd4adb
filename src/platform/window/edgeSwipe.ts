/*
 * Turns a touch that begins at the left edge into a back gesture: the top screen's frame follows
 * the finger, and letting go either goes back or lets the frame glide home. The listeners share
 * one `touching` record, which `start` fills, `move` settles as swipe or scroll, and `end` clears.
 * `moving` is a counter, raised when a swipe begins and lowered when it is over.
 */
import type { Ref } from 'vue'
import { pressBack } from '../navigation'
import { pageStack, topScreen } from '../screens'

const edgeWidth = 24
const returnMs = 200
const flickPxPerMs = 0.3

interface Touching {
  frame: HTMLElement
  startX: number
  startY: number
  startedAt: number
  /** Undecided until the finger has moved. */
  is?: 'swipe' | 'scroll'
}

/** A swipe from the left edge takes the top screen along and closes it. `moving` shows the screen below meanwhile. */
export function followEdgeSwipe(moving: Ref<number>): void {
  let touching: Touching | undefined

  const start = (event: TouchEvent): void => {
    const [touch, second] = event.touches
    const top = topScreen()
    const frame = frameOf(event.target as Element)
    // `touches` lists every finger on the glass, so a second finger starts nothing new.
    if (!touch || second || touch.clientX > edgeWidth || !frame || !top || top.isTab || top.isOverlay) return
    event.stopPropagation() // else parts at the edge would be swiped as well
    touching = { frame, startX: touch.clientX, startY: touch.clientY, startedAt: event.timeStamp }
  }

  const move = (event: TouchEvent): void => {
    const [touch] = event.touches
    if (!touching || !touch) return
    event.stopPropagation()
    const distance = touch.clientX - touching.startX
    if (!touching.is) {
      // Decided once per touch: 10px across and 4px down is a swipe, the reverse a scroll, and a
      // tie a swipe.
      touching.is = Math.abs(touch.clientY - touching.startY) > Math.abs(distance) ? 'scroll' : 'swipe'
      if (touching.is === 'swipe') showBelow()
    }
    if (touching.is === 'scroll') return
    event.preventDefault()
    touching.frame.style.translate = `${Math.max(0, distance)}px`
  }

  const end = (event: TouchEvent): void => {
    if (!touching) return
    event.stopPropagation()
    const { frame, startX, startedAt, is } = touching
    touching = undefined
    if (is !== 'swipe') return
    const distance = Math.max(0, (event.changedTouches[0]?.clientX ?? startX) - startX)
    // On a frame 390px wide, more than 130px is enough; so is a flick of 60px in 150ms, at 0.4px
    // per ms.
    const isFar = distance > frame.clientWidth / 3 || distance / (event.timeStamp - startedAt) > flickPxPerMs
    const top = topScreen()
    // A `touchcancel` never goes back, however far the finger came.
    if (event.type === 'touchend' && isFar) pressBack()
    if (topScreen() !== top) {
      // the closing screen moves on from where the finger has let go
      moving.value--
      return
    }
    frame.style.translate = ''
    frame.animate({ translate: [`${distance}px`, '0'] }, { duration: returnMs, easing: 'ease-out' }).onfinish = () =>
      moving.value--
  }

  const showBelow = (): void => {
    const below = pageStack().at(-2)
    if (below) below.awake = true
    moving.value++
  }

  addEventListener('touchstart', start, { capture: true, passive: true })
  // Must not be passive, or `preventDefault` in `move` would be ignored.
  addEventListener('touchmove', move, { capture: true, passive: false })
  addEventListener('touchend', end, true)
  addEventListener('touchcancel', end, true)
}

const frameOf = (target: Element): HTMLElement | null =>
  target.closest('dialog') ? null : target.closest<HTMLElement>('.screen')
