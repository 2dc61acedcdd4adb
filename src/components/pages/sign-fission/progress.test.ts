import { expect, it } from 'vitest'
import { newSignFission, type SignFissionInfo } from '@/api/signFission'
import { getWaterRippleTop, withOwnSignIn } from './progress'

const info = (current: number, today = 0): SignFissionInfo => ({
  ...newSignFission,
  userprogress: { ...newSignFission.userprogress, current },
  today: { ...newSignFission.today, current: today },
})

it.each([
  [0, 40],
  [182, 289],
  [335, 498],
  [336, 500],
  [400, 500],
])('with %i of 365 sign-ins the prize is covered from %i on', (current, top) => {
  expect(getWaterRippleTop(info(current).userprogress)).toBe(top)
})

it.each([
  ['short of the goal', 362, 0, 2, { current: 364, isComplete: false }, 2],
  ['right at it', 363, 0, 2, { current: 365, isComplete: true }, 2],
  ['beyond it', 364, 0, 2, { current: 366, isComplete: true }, 2],
  ['over the most that a day brings', 100, 9, 2, { current: 102, isComplete: false }, 10],
])('counts a sign-in that ends %s', (_, before, today, gain, progress, todayAfter) => {
  const after = withOwnSignIn(info(before, today), gain)
  expect(after.userprogress).toMatchObject(progress)
  expect(after.today).toEqual({ current: todayAfter, total: 10, is_sign: true })
})
