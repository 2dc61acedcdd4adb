import { computed, shallowRef, watch, type Ref } from 'vue'
import type { Chart } from './chart'
import { atX, extentOf, frameOf, timeSpan, yOf, type Size } from './frame'
import { entryAt, pointOf, spotAt } from './pick'
import { spotsOf, type Entry, type Spot } from './spots'
import type { TimeRange } from './timeScale'
import { keepWithin, openingWindow, windowUnder, type Finger } from './timeWindow'

/**
 * The whole time of a chart that can be moved, and the part that it shows. Whoever draws it takes it as it is: a component
 * that read the shown part in its template would draw all of itself in every frame of a movement.
 */
export interface ShownTime {
  readonly whole: Readonly<Ref<TimeRange | undefined>>
  readonly shown: Readonly<Ref<TimeRange | undefined>>
  show(range: TimeRange): void
}

/** How far a finger that only taps may move, in pixels. */
const tremble = 8

/**
 * Fingers in a chart: a tap picks a value; in a movable chart one finger moves the time and two zoom it. `choose` hears of
 * every value that is tapped, or confirmed with Enter, and where it stands in the chart's box.
 */
export function useTouch(
  chart: () => Chart,
  size: Readonly<Ref<Size>>,
  choose: (entry: Entry, x: number, y: number) => void,
) {
  const picked = shallowRef<Spot>()
  const shown = shallowRef<TimeRange>()
  const fingers = new Map<number, Finger & { startX: number }>()
  /** The left edge of the chart's box while fingers rest in it: asked for at every move, it would cost a layout. */
  let left = 0
  let isMoving = false

  const spots = computed(() => spotsOf(chart()))
  const axes = computed(() => {
    const current = chart()
    if (current.kind !== 'time' && current.kind !== 'category') return undefined
    return { chart: current, extent: extentOf(current, size.value) }
  })
  const frame = computed(() => axes.value && frameOf(axes.value.chart, axes.value.extent, size.value, shown.value))
  /** The whole time of a chart that can be moved. */
  const whole = computed(() => {
    const current = chart()
    return current.kind === 'time' && current.movableDays ? timeSpan(current) : undefined
  })
  const bubble = computed(() => {
    const spot = picked.value
    return spot && { spot, ...pointOf(chart(), spot, frame.value, size.value) }
  })

  watch(
    chart,
    (current) => {
      picked.value = undefined
      shown.value = whole.value && current.kind === 'time' ? openingWindow(current, whole.value) : undefined
    },
    { immediate: true },
  )

  function pickAt({ offsetX, offsetY }: PointerEvent): void {
    picked.value = spotAt(chart(), spots.value, frame.value, size.value, offsetX, offsetY)
  }

  function chooseAt(y: number): void {
    if (!bubble.value) return
    const { spot, x } = bubble.value
    const entry = entryAt(spot, frame.value, y)
    if (entry) choose(entry, x, frame.value ? yOf(frame.value, entry.value, entry.onSecondScale) : bubble.value.y)
  }

  /** Notes the time on which each finger rests, whenever one comes or goes. */
  function hold(): void {
    for (const finger of fingers.values()) finger.at = frame.value ? atX(frame.value, finger.x) : 0
  }

  function onDown(event: PointerEvent): void {
    if (event.currentTarget instanceof Element) event.currentTarget.setPointerCapture(event.pointerId)
    if (!fingers.size) {
      isMoving = false
      left = event.clientX - event.offsetX
    }
    const x = event.clientX - left
    fingers.set(event.pointerId, { startX: x, x, at: 0 })
    hold()
  }

  function onMove(event: PointerEvent): void {
    const finger = fingers.get(event.pointerId)
    if (finger) {
      finger.x = event.clientX - left
      isMoving ||= fingers.size > 1 || Math.abs(finger.x - finger.startX) > tremble
    }
    if (isMoving && finger && whole.value && frame.value) {
      picked.value = undefined
      const next = windowUnder(frame.value, [...fingers.values()], whole.value)
      if (next.some((end, index) => end !== shown.value?.[index])) shown.value = next
    } else if (isMoving || event.pointerType === 'mouse') {
      pickAt(event)
    }
  }

  function onUp(event: PointerEvent): void {
    const before = picked.value
    if (fingers.size === 1 && !isMoving) {
      pickAt(event)
      chooseAt(event.offsetY)
    }
    const isSecondTap = event.pointerType !== 'mouse' && !isMoving && picked.value === before
    if (isSecondTap) picked.value = undefined
    letGo(event)
  }

  function letGo({ pointerId }: PointerEvent): void {
    fingers.delete(pointerId)
    hold()
  }

  function onLeave({ pointerType }: PointerEvent): void {
    if (pointerType === 'mouse') picked.value = undefined
  }

  /** Arrow keys go from value to value, and a movable chart follows. */
  function onKey({ key }: KeyboardEvent): void {
    const step = { ArrowLeft: -1, ArrowRight: 1 }[key]
    if (key === 'Escape') picked.value = undefined
    if (key === 'Enter') chooseAt(0)
    if (!step) return
    const place = picked.value ? spots.value.indexOf(picked.value) + step : spots.value.length - 1
    const next = spots.value[place]
    if (!next) return
    picked.value = next
    if (!shown.value || !whole.value || (next.at >= shown.value[0] && next.at <= shown.value[1])) return
    const half = (shown.value[1] - shown.value[0]) / 2
    shown.value = keepWithin([next.at - half, next.at + half], whole.value)
  }

  const time: ShownTime = {
    whole,
    shown,
    show(range) {
      shown.value = range
    },
  }
  return {
    bubble,
    time,
    spots,
    close: () => {
      picked.value = undefined
    },
    listeners: {
      pointerdown: onDown,
      pointermove: onMove,
      pointerup: onUp,
      pointercancel: letGo,
      pointerleave: onLeave,
      keydown: onKey,
    },
  }
}
