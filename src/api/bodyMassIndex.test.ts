/*
 * Checks index and class together, because the class is looked up from the rounded text: 95.7 kg
 * at 200 cm give 23.925, shown as 23.9 and still normal.
 */
import { expect, it } from 'vitest'
import { bodyMassIndex, getBMIResultClassify } from './bodyMassIndex'

it.each([
  [160, 47.1, '18.4', '偏瘦'],
  [200, 74, '18.5', '正常'],
  [200, 89, '22.3', '正常'], // exactly 22.25
  [200, 95.7, '23.9', '正常'],
  [200, 96, '24.0', '过重'],
  [200, 111.7, '27.9', '过重'],
  [200, 112, '28.0', '肥胖'],
  [0, 65, '', ''],
])('%s cm and %s kg are an index of %s: %s', (height, weight, index, name) => {
  expect(bodyMassIndex(height, weight)).toBe(index)
  expect(getBMIResultClassify(index)).toBe(name)
})
