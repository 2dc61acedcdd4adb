/*
 * Checks where `placeBubble` puts a bubble: each case gives a touched point and only those results
 * that it is about, as `toMatchObject` ignores the others.
 */
import { expect, it } from 'vitest'
import { placeBubble } from './placeBubble'

const bubble = { width: 200, height: 180 }
/** A small phone whose status bar takes the uppermost 20 pixels. */
const room = { left: 0, top: 20, width: 360, height: 620 }

it.each<[string, [number, number], object]>([
  ['in the middle', [180, 400], { isAbove: true, left: 80, top: 156, pointer: 100 }],
  ['near the upper edge', [180, 200], { isAbove: false, left: 80, top: 224 }],
  ['at the left edge', [10, 400], { left: 8, pointer: 24 }],
  ['at the right edge', [350, 400], { left: 152, pointer: 176 }],
  ['at the lower edge', [180, 635], { isAbove: true, top: 391 }],
])('points at a place %s and is seen as a whole', (_, [x, y], place) => {
  // In the middle, y is 400 - 20 = 380 within the room, so the top is 380 - 44 - 180 = 156.
  expect(placeBubble({ x, y }, bubble, room, 44)).toMatchObject(place)
})

it('stays on a screen that is too low for it above and below', () => {
  // Below the point the top would be 150 + 44 = 194; the limit is 300 - 8 - 180 = 112.
  expect(placeBubble({ x: 300, y: 150 }, bubble, { left: 0, top: 0, width: 640, height: 300 }, 44)).toMatchObject({
    top: 112,
  })
})
