/*
 * Pins down the grading of body values, the record made from a locked measurement and the pulse
 * range for burning fat. Grading cases put values just beside each border, since a range may end
 * before its limit or include it.
 */
import { expect, it } from 'vitest'
import type { BodyFatRecord } from './bodyFat'
import { getRangeData, handEntry, measuredBody } from './bodyFatRules'
import { bodyFields } from './bodyFields'

/**
 * Blank texts count as not measured, so a case fills in just the fields it is about. Without ppAge
 * the person is graded as an adult.
 */
const record = (given: Partial<BodyFatRecord>) =>
  ({ ...Object.fromEntries(bodyFields.map((field) => [field, ''])), ...given }) as BodyFatRecord

it.each<[number, keyof BodyFatRecord, [value: string, text: string][]]>([
  [
    0,
    'ppBMI',
    [
      ['18.4', '偏瘦'],
      ['18.5', '正常'],
      ['23.9', '正常'],
      ['24.0', '过重'],
      ['27.9', '过重'],
      ['28.0', '肥胖'],
      ['31.9', '肥胖'],
      ['32.0', '严重肥胖'],
    ],
  ],
  [
    1,
    'ppBodyfatPercentage',
    [
      ['9.9', '偏低'],
      ['10.0', '正常'],
      ['21.0', '正常'],
      ['21.1', '偏胖'],
      ['26.0', '偏胖'],
      ['26.1', '肥胖'],
    ],
  ],
  [
    2,
    'ppVFAL',
    [
      ['9', '正常'],
      ['10', '偏高'],
      ['15', '偏高'],
      ['16', '超高'],
    ],
  ],
  [
    5,
    'ppWaterPercentage',
    [
      ['54.9', '偏低'],
      ['55.0', '标准'],
      ['65.0', '标准'],
      ['65.1', '偏高'],
    ],
  ],
  [
    7,
    'ppProteinPercentage',
    [
      ['15.9', '偏低'],
      ['16.0', '标准'],
      ['20.0', '标准'],
      ['20.1', '偏高'],
    ],
  ],
  [
    8,
    'ppLoseFatWeightKg',
    [
      ['60', '标准'],
      ['54', '标准'],
      ['53.95', '标准'],
      ['53.9', '偏胖'],
      ['50', '肥胖'],
    ],
  ],
  [
    9,
    'ppMuscleKg',
    [
      ['35.7', '标准'],
      ['35.6', '偏低'],
    ],
  ],
])('grades row %i by %s on both sides of each border', (index, field, cases) => {
  // The weight of 70 kg matters to rows 8 and 9 alone. In row 8, 53.95 kg lean gives 2 * (70 -
  // 53.95) = 32.1, still standard, and 53.9 gives 32.2, which is over. In row 9, 35.7 kg of muscle
  // is 51 %, the lowest standard share.
  const texts = cases.map(([value]) => getRangeData(index, record({ ppWeightKg: '70', [field]: value })).text)
  expect(texts).toEqual(cases.map(([, text]) => text))
})

it('calls no child thin or fat by the standard of adults', () => {
  // The same index is graded from 18 on only; 17 is still a child.
  const grades = ['8', '17', '18'].map((ppAge) => getRangeData(0, record({ ppAge, ppBMI: '15.9' })).text)
  expect(grades).toEqual(['无', '无', '偏瘦'])
})

it('grades nothing of what was not measured, nor a share of an unknown weight', () => {
  // The weight of 65 is present here, so it is the zeros in the other fields that prevent a grade.
  // Index 3 has no scheme and gives the same answer.
  const byHand = handEntry('2026-05-01 08:30:00', 65) as unknown as BodyFatRecord
  for (const index of [0, 1, 2, 3, 4, 5, 6, 7, 8, 9])
    expect(getRangeData(index, byHand)).toEqual({ text: '无', type: 'info' })
  // Without a weight the share would be a division by zero, so no grade is given.
  expect(getRangeData(9, record({ ppMuscleKg: '40' })).text).toBe('无')
})

it('makes a record of what the scale has told, with one decimal where more are noise', () => {
  const locked = {
    weightStr: '65.35',
    userModel: { age: '30.9' },
    ppWeightKg: 65.35,
    ppBMI: 22.456,
    ppBoneKg: '20',
    ppMuscleKg: 0,
    ppVFAL: 7,
    extra: 'kept',
  }
  // ppWeightKg is not among the rounded fields and stays a number. The age is cut to 30, so the
  // pulse is 60 to 80 % of 190.
  expect(measuredBody(locked)).toEqual({
    ...locked,
    ppBMI: '22.5',
    ppBoneKg: '20.0',
    ppMuscleKg: '0.0',
    burningHeartRate: '114~152',
  })
})

it.each([
  [18, '121~162'],
  [60, '96~128'],
  [undefined, ''],
])('burns fat at the age of %s with a pulse of %s', (age, range) => {
  expect(measuredBody({ weightStr: '', ppWeightKg: 60, userModel: { age } }).burningHeartRate).toBe(range)
})
