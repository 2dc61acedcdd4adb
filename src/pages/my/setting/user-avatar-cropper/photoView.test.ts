import { expect, it } from 'vitest'
import { cutOf, firstView, moved, type PhotoView, zoomed } from './photoView'

const photo = { width: 4000, height: 3000 }
const corner = { x: 0.5, y: 0.5 }

it.each<[string, PhotoView, ReturnType<typeof cutOf>]>([
  ['the middle at first', firstView, { x: 500, y: 0, side: 3000 }],
  [
    'the left edge, however far the photo is moved',
    moved(photo, firstView, { x: 9, y: 9 }),
    { x: 0, y: 0, side: 3000 },
  ],
  ['the right edge', moved(photo, firstView, { x: -9, y: 0 }), { x: 1000, y: 0, side: 3000 }],
  ['half of it, from where the fingers are', zoomed(photo, firstView, 2, corner), { x: 2000, y: 1500, side: 1500 }],
  ['no less than two fifths', zoomed(photo, firstView, 9, { x: 0, y: 0 }), { x: 1400, y: 900, side: 1200 }],
  [
    'no more than there is, after zooming out in a corner',
    zoomed(photo, moved(photo, zoomed(photo, firstView, 2, corner), { x: -9, y: -9 }), 0.1, corner),
    { x: 1000, y: 0, side: 3000 },
  ],
])('cuts out %s', (_, view, cut) => {
  const found = cutOf(photo, view)
  expect([found.x, found.y, found.side].map(Math.round)).toEqual([cut.x, cut.y, cut.side])
})
