/*
 * Checks which target bands belong to a period and what the curve draws for a reading.
 */
import { expect, it } from 'vitest'
import { readReading } from '@/api/glucoseAnswers'
import type { GlucoseTarget } from '@/api/sugarPlan'
import { curveReading, curveTargets } from './glucoseCurve'

/**
 * The limits are texts, as '0.0' below, and are compared as numbers; a band whose upper limit is
 * not above its lower one is left out.
 */
const target: GlucoseTarget = { cqdxt: '3.9', cqgxt: '7.0', chdxt: '4.4', chgxt: '10.0', refer: 0 }

it.each([
  [
    '全部',
    target,
    [
      ['空腹/餐前目标', 3.9, 7],
      ['餐后2小时上限', 10, 10],
    ],
  ],
  ['早餐后', target, [['餐后2小时目标', 4.4, 10]]],
  ['睡前', target, [['空腹/餐前目标', 3.9, 7]]],
  ['全部', { ...target, cqdxt: '0.0', cqgxt: '0.0', chgxt: '0.0' }, []],
] as const)('the target of %s stands behind the curve', (period, given, bands) => {
  expect(curveTargets(given, period).map(({ label, from, to }) => [label, from, to])).toEqual(bands)
})

it('draws no number for a reading without one, and the mark that the server gave for every other', () => {
  const readings = [{ xtsz: 7.8, xtgd: 'LOW' }, { xtsz: '', xtbz: 'HIGH' }, { xtsz: 0 }].map((row) => readReading(row))
  // An empty value falls back to its mark, HIGH; a 0 without a mark becomes null.
  expect(readings.map(curveReading)).toMatchObject([{ value: 7.8, mark: 'low' }, { value: 'HIGH' }, { value: null }])
})
