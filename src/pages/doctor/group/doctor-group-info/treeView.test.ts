/*
 * Checks the arithmetic of moving and zooming the tree with plain numbers, without a component or
 * a touch screen.
 */
import { expect, it } from 'vitest'
import { kept, pinched, scaledAt, stepped } from './treeView'

it.each([
  [0.5, 1, 0.7],
  [3.9, 1, 4],
  [5, 1, 4],
  [0.4, -1, 0.3],
  [0.3, -1, 0.3],
  [5, -1, 4.8],
] as const)('goes by a button from %s in direction %s to %s', (scale, by, next) => {
  expect(stepped(scale, by)).toBe(next)
})

it.each([
  [1, 2, 2],
  [4, 2, 5],
  [0.5, 0.1, 0.3],
])('is pinched from %s by %s to %s', (scale, factor, next) => {
  expect(pinched(scale, factor)).toBe(next)
})

it('grows around the point between the fingers', () => {
  expect(scaledAt({ x: 100, y: 0, scale: 0.5 }, 1, { x: 300, y: 200 })).toEqual({ x: -100, y: -200, scale: 1 })
})

it('cannot be dragged out of sight', () => {
  const [tree, area] = [
    { left: -400, right: 600, height: 400 },
    { width: 300, height: 500 },
  ]
  const drag = (x: number, y: number) => kept({ x, y, scale: 0.5 }, tree, area)
  // At scale 0.5 the tree reaches 200 px left, 300 px right and 200 px down from its root. The
  // middle of the area is (150, 250), so x may run from 150 - 300 to 150 + 200, and y from 0 to
  // 250.
  expect(drag(9999, 9999)).toMatchObject({ x: 350, y: 250 })
  expect(drag(-9999, -9999)).toMatchObject({ x: -150, y: 0 })
  expect(drag(20, 40)).toMatchObject({ x: 20, y: 40 })
})
