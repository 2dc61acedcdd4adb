/*
 * Checks the pure conversions between the stored profile and the wizard's form, and the rule for
 * ticking illnesses. Most cases pass through readProfile, and those about saving go on through
 * writeProfile, with one fixed day as today.
 */
import { expect, it } from 'vitest'
import type { DiabetesProfile } from '@/api/patientInfo'
import { diabetesCourses } from '@/api/patientReportRules'
import { type ProfileForm, readProfile, tick, writeProfile } from './profileForm'

/**
 * Months count from 0, so this is 29 February, a day that most earlier years lack.
 */
const today = new Date(2024, 1, 29)
const saved = (given: Partial<DiabetesProfile>, change: Partial<ProfileForm> = {}) =>
  writeProfile({ ...readProfile(given, today), ...change }, given, today)

// Only calendar years are subtracted: 2023/12/31 gives 1 though two months have passed, 2025 gives
// -1 and is raised to 0, and 1971 gives 53 and is capped at the last entry.
it.each([
  [null, '未确诊'],
  ['no date', '未确诊'],
  ['0001-01-01 00:00:00', '未确诊'],
  ['2024-01-05 00:00:00', '未确诊'],
  ['2025-01-05 00:00:00', '未确诊'],
  ['2023/12/31', '刚确诊/1年内'],
  ['2022-03-01 00:00:00', '2年'],
  ['1994-01-01 00:00:00', '30年'],
  ['1993-05-06 00:00:00', '30年以上'],
  ['1971-05-06 00:00:00', '30年以上'],
])('reads a diagnosis of %s as %s', (diabetesDate, course) => {
  expect(diabetesCourses[readProfile({ diabetesDate }, today).course]).toBe(course)
})

// The last choice has index 31, so the year is 2024 - 31 = 1993, and day 29 is cut to 28.
it.each([
  ['未确诊', '2024-02-29'],
  ['刚确诊/1年内', '2023-02-28'],
  ['30年以上', '1993-02-28'],
])('writes the choice %s as %s', (course, date) => {
  const change = { course: diabetesCourses.indexOf(course) }
  expect(saved({ diabetesDate: '2014-05-06 00:00:00' }, change).diabetesDate).toBe(`${date} 00:00:00`)
})

it('gives nobody diabetes who has none, however long ago they saved that', () => {
  expect(readProfile({ diabetesType: '非糖尿病', diabetesDate: '2023-11-20 00:00:00' }, today).course).toBe(0)
})

it('leaves as it was what the user has not changed', () => {
  const stored: DiabetesProfile = {
    name: '陈建国',
    gender: '男',
    birthDate: '1961-04-12 00:00:00',
    height: '171.5',
    weight: '72.0',
    diabetesType: '2型',
    diabetesDate: '2014-08-09 00:00:00',
    complication: '白内障,高血压',
    otherComplication: '',
  }
  // The form turns 72.0 into 72 and the birthday into 1 January. Neither may reach the server
  // unless the user changed that field.
  expect(saved(stored)).toEqual(stored)
  expect(saved(stored, { weightKg: 70, complications: ['白内障', '高血压', '肥胖'] })).toEqual({
    ...stored,
    weight: '70',
    complication: '高血压,肥胖,白内障',
  })
})

// The highest value of a ruler still counts; beyond it, or without a readable number, the field
// becomes 0, which means not given.
it.each([
  [{ height: '235', weight: '195', birthDate: '1961-04-12' }, [235, 195, 1961]],
  [{ height: '240', weight: '200', birthDate: '1961/4/12' }, [0, 0, 1961]],
  [{ height: '', weight: 'x', birthDate: '1961' }, [0, 0, 0]],
  [{ height: '171.5', weight: '-1', birthDate: null }, [171.5, 0, 0]],
])('presets only what its ruler can show: %j', (profile, expected) => {
  const { heightCm, weightKg, birthYear } = readProfile(profile, today)
  expect([heightCm, weightKg, birthYear]).toEqual(expected)
})

// Undefined means that the tap is refused. The last case still holds a contradiction but is
// allowed, because it takes a tick away.
it.each([
  [[], ['高血压'], ['高血压']],
  [['高血压', '肥胖'], ['高血压', '肥胖', '无以往病史'], ['无以往病史']],
  [['无以往病史'], ['无以往病史', '高血压'], undefined],
  [['无以往病史'], [], []],
  [
    ['无以往病史', '高血压', '肥胖'],
    ['无以往病史', '高血压'],
    ['无以往病史', '高血压'],
  ], // both were ticked, on two phones
])('ticks %j, then %j: %j', (before, wanted, result) => expect(tick(before, wanted)).toEqual(result))
