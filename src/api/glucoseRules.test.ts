/*
 * Pins down the glucose rules by example: how a typed value is judged, how a reading or raw value
 * is written, which reading of several is the most urgent, and how influence factors are toggled.
 * Most cases sit on a boundary or cover a missing value, so a changed limit or order shows up
 * here.
 */
import { describe, expect, it } from 'vitest'
import type { GlucosePeriod } from './glucose'
import {
  glucoseText,
  type InfluenceFactor,
  judgeTypedValue,
  mostUrgentOf,
  outOfRange,
  passedLimit,
  periodChoices,
  toggleFactor,
  valueText,
} from './glucoseRules'

describe('a typed value', () => {
  const beforeMeals: GlucosePeriod[] = ['凌晨', '早餐前', '午餐前', '晚餐前', '睡前']
  const afterMeals: GlucosePeriod[] = ['早餐后', '午餐后', '晚餐后']
  // The limits themselves are still normal: 3.9 and 6.1 before a meal, 3.9 and 7.8 after one. From
  // 6.2 to 7.8 the period decides.
  it.each([
    [3.8, 'low', 'low'],
    [3.9, 'normal', 'normal'],
    [6.1, 'normal', 'normal'],
    [6.2, 'high', 'normal'],
    [7.8, 'high', 'normal'],
    [7.9, 'high', 'high'],
  ] as const)('of %s mmol/L is %s before and %s after a meal', (mmolL, before, after) => {
    // A set with a single member proves that all periods of the group give the same judgement.
    expect(new Set(beforeMeals.map((period) => judgeTypedValue(mmolL, period)))).toEqual(new Set([before]))
    expect(new Set(afterMeals.map((period) => judgeTypedValue(mmolL, period)))).toEqual(new Set([after]))
  })
  it('names the limit that it has passed', () => {
    // Each value yields two texts, before and after dinner; 7 passes only the limit before it,
    // hence the empty text.
    const words = [3.8, 7, 8].flatMap((mmolL) => [passedLimit(mmolL, '晚餐前'), passedLimit(mmolL, '晚餐后')])
    expect(words).toEqual(['低于3.9', '低于3.9', '高于6.1', '', '高于6.1', '高于7.8'])
  })
})

it.each([
  [{ xtsz: 5.6, xtbz: '', xtgd: 'NORMAL' }, '5.6'],
  [{ xtsz: 5.6, xtbz: 'LOW', xtgd: 'NORMAL' }, '5.6'],
  [{ xtsz: 0, xtbz: 'LOW', xtgd: 'LOW' }, 'LOW'],
  [{ xtsz: '', xtbz: 'HIGH', xtgd: '' }, 'HIGH'],
  [{ xtbz: 'HIGH', xtgd: 'HIGH' }, 'HIGH'],
  [{ xtsz: 0, xtbz: '散步', xtgd: 'HIGH' }, 'HIGH'],
  [{ xtsz: 0, xtbz: '散步', xtgd: 'NORMAL' }, ''], // a remark never passes for a value
] as const)('%o reads "%s"', (reading, text) => {
  expect(valueText(reading)).toBe(text)
  // The expected range follows from the expected text: 5.6 holds neither word, so it must give
  // undefined even with the remark "LOW".
  expect(outOfRange(reading)).toBe(/LOW|HIGH/.exec(text)?.[0])
})

it.each([
  [5, '5.0'],
  ['7.10', '7.1'],
  ['LOW', 'LOW'],
  ['未测量', '未测量'],
  [0, '--'],
  ['', '--'],
  [null, '--'],
])('a value sent as %o is written %s', (value, text) => {
  expect(glucoseText(value)).toBe(text)
})

it.each([
  [
    [
      ['2.6', '低'],
      ['15.2', '高'],
      ['6.0', '正常'],
    ],
    '2.6',
  ],
  [
    [
      ['6.0', '正常'],
      ['15.2', '高'],
    ],
    '15.2',
  ],
  [
    [
      ['2.6', '低'],
      ['25.8', '高', true],
    ],
    '25.8',
  ],
  [
    [
      ['22.1', '高', true],
      ['2.2', '低', true],
    ],
    '2.2',
  ],
  [
    [
      ['9.9', ''],
      ['6.0', '正常'],
    ],
    undefined,
  ],
  [[], undefined],
] as const)('among %j nobody may overlook %s', (readings, urgent) => {
  const cells = readings.map(([name, type, isCrisis = false], xtbh) => ({ xtbh, name, type, isCrisis }))
  expect(mostUrgentOf(cells)?.name).toBe(urgent)
})

// Codes stay in ascending order whatever the order of taps, and removing the last one leaves an
// empty text.
it.each<[string | null | undefined, InfluenceFactor, string]>([
  [null, '3', '3'],
  [undefined, '4', '4'],
  ['3', '0', '0,3'],
  ['0,4', '3', '0,3,4'],
  ['0,3', '3', '0'],
  ['0', '0', ''],
])('factors "%s" with a tap on %s become "%s"', (codes, factor, result) => {
  expect(toggleFactor(codes, factor)).toBe(result)
})

it('offers the night last', () => {
  expect(periodChoices).toEqual(['早餐前', '早餐后', '午餐前', '午餐后', '晚餐前', '晚餐后', '睡前', '凌晨'])
})
