/*
 * Checks that 0 is shown as a limit beside a real one, whereas 0 to 0 reads like no target at all.
 */
import { expect, it } from 'vitest'
import type { BloodPressureTarget } from '@/api/bloodPressure'
import { targetText } from './targetText'

it.each([
  [{ highMin: 110, highMax: 130 }, '110~130'],
  [{ highMin: 0, highMax: 130 }, '0~130'],
  [{ highMin: undefined, highMax: 130 }, '--~130'],
  [{ highMin: 0, highMax: 0 }, '--'],
  [{}, '--'],
  [null, '--'],
])('a target of %o reads %s', (target, text) => {
  expect(targetText(target as BloodPressureTarget | null, 'high')).toBe(text)
})
