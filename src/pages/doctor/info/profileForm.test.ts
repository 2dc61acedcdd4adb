/*
 * Checks the way of a profile into the form and back to what is sent, without a page or a server.
 */
import { expect, it } from 'vitest'
import type { CounselorProfile } from '@/api/counselorProfile'
import { readProfile, writeProfile } from './profileForm'

const stored: CounselorProfile = {
  bbsname: '小林医生',
  name: '林佳慧',
  gender: '女',
  birthDate: '1982-06-18',
  heightCm: 165,
  weightKg: null,
  introduction: null,
  isRecommendToUser: true,
  department: null,
  position: '副主任医师',
  hospitalName: '广州市榕江医院',
  registerDate: '2021-03-05 10:20:00',
}
/**
 * Reads a profile into the form, applies `change` as the user's edits and writes it back. `given`
 * replaces parts of the stored profile beforehand.
 */
const saved = (change = {}, given: Partial<CounselorProfile> = {}) => {
  const profile = { ...stored, ...given }
  return writeProfile({ ...readProfile(profile), ...change }, profile)
}

it('sends the nickname in place of the legal name, and nothing for what nobody has told', () => {
  expect(saved()).toEqual({
    name: '小林医生',
    gender: '女',
    birthDate: '1982-06-18 00:00:00',
    heightCm: 165,
    weightKg: null,
    introduction: null,
    isRecommendToUser: true,
  })
  // Without a nickname, null is sent as the name. The legal name must not step in for it.
  expect(saved({}, { bbsname: null, birthDate: null })).toMatchObject({ name: null, birthDate: null })
})

it('sends what was changed, a cleared measure too', () => {
  const change = { nickname: '林医生', weightKg: '56.5', heightCm: '', birthDate: '1982-06-19', isRecommended: false }
  expect(saved(change)).toMatchObject({
    name: '林医生',
    weightKg: 56.5,
    heightCm: null,
    birthDate: '1982-06-19 00:00:00',
    isRecommendToUser: false,
  })
})

it('gives back what the form cannot show', () => {
  // The form has no choice for this gender and no day for this date, so both fields are empty
  // there. Since nobody touched them, the stored values are sent back instead of being erased.
  expect(saved({}, { gender: '未知', birthDate: '1982年夏' })).toMatchObject({ gender: '未知', birthDate: '1982年夏' })
})
