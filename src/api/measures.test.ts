import { expect, it } from 'vitest'
import { measuredText, pressureText, verdictOf } from './measures'

it.each([
  ['weightKg', 72.05, '72.1'],
  ['weightKg', '72', '72.0'],
  ['weightKg', '72.7KG', '72.7'],
  ['heightCm', '170CM', '170'],
  ['pressureMmHg', 121.5, '122'],
  ['weightKg', '0', '--'],
  ['weightKg', null, '--'],
] as const)('%s: %j is read as %s', (measure, value, text) => expect(measuredText(measure, value)).toBe(text))

it('writes both pressures, also where one is missing', () => {
  expect([pressureText(128, '82'), pressureText(undefined, 0)]).toEqual(['128/82', '--/--'])
})

it.each([
  ['正常高值', 'normal'],
  ['低密度脂蛋白偏高', 'high'],
  ['高密度脂蛋白偏低', 'low'],
  ['重度高血压', 'high'],
  ['超重', 'high'],
  ['过重', 'high'],
  ['肥胖', 'high'],
  ['偏瘦', 'low'],
  ['', undefined],
])('the verdict "%s" is %s', (words, verdict) => expect(verdictOf(words)).toBe(verdict))
