import { expect, it } from 'vitest'
import { withUnit } from './withUnit'

it.each([
  ['500', '毫克', '500毫克'],
  ['0.5g', '毫克', '0.5g'],
  ['1片', '毫克', '1片'],
  ['50-100', '毫克', '50-100毫克'],
  ['12U', '单位', '12U'],
  ['早8晚6', '单位', '早8晚6单位'],
  ['３', '次', '３次'],
  ['三', '次', '三次'],
  ['3次', '次', '3次'],
  ['--', '毫克', '--毫克'],
])('%s in %s reads %s', (amount, unit, text) => {
  expect(withUnit(amount, unit)).toBe(text)
})
