import { expect, it } from 'vitest'
import type { DiabetesProfile } from '@/api/patientInfo'
import { diabetesCourses } from '@/api/patientReportRules'
import { readProfile, tick, writeProfile } from './profileForm'

const today = new Date(2024, 1, 29)
const saved = (given: Partial<DiabetesProfile>, change = {}) =>
  writeProfile({ ...readProfile(given, today), ...change }, given.diabetesDate, today)

it.each([
  [null, '未确诊', '2024-02-29'],
  ['no date', '未确诊', '2024-02-29'],
  ['2024-01-05 00:00:00', '未确诊', '2024-02-29'],
  ['2025-01-05 00:00:00', '未确诊', '2024-02-29'],
  ['2023/12/31', '刚确诊/1年内', '2023-02-28'],
  ['2022-03-01 00:00:00', '2年', '2022-02-28'],
  ['1994-01-01 00:00:00', '30年', '1994-02-28'],
  ['1993-05-06 00:00:00', '30年以上', '1993-05-06'],
  ['1971-05-06 00:00:00', '30年以上', '1971-05-06'],
])('reads a diagnosis of %s as %s and saves %s', (diabetesDate, course, date) => {
  expect(diabetesCourses[readProfile({ diabetesDate }, today).course]).toBe(course)
  expect(saved({ diabetesDate }).diabetesDate).toBe(`${date} 00:00:00`)
})

it('saves 31 years for who chooses more than 30', () => {
  expect(saved({ diabetesDate: null }, { course: 31 }).diabetesDate).toBe('1993-02-28 00:00:00')
})

it.each([
  [{ height: '235', weight: '195', birthDate: '1961-04-12' }, [235, 195, 1961]],
  [{ height: '240', weight: '200', birthDate: '1961/4/12' }, [0, 0, 1961]],
  [{ height: '', weight: 'x', birthDate: '1961' }, [0, 0, 0]],
  [{ height: '171.5', weight: '-1', birthDate: null }, [171.5, 0, 0]],
])('presets only what its ruler can show: %j', (profile, expected) => {
  const { heightCm, weightKg, birthYear } = readProfile(profile, today)
  expect([heightCm, weightKg, birthYear]).toEqual(expected)
})

it.each([
  [[], ['高血压'], ['高血压']],
  [['高血压', '肥胖'], ['高血压', '肥胖', '无以往病史'], ['无以往病史']],
  [['无以往病史'], ['无以往病史', '高血压'], undefined],
  [['无以往病史'], [], []],
])('ticks %j, then %j: %j', (before, wanted, result) => expect(tick(before, wanted)).toEqual(result))
