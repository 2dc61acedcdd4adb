import type { CounselorProfile, CounselorProfileEdit } from '@/api/counselorProfile'
import { isYes, numberOf, textOf } from '@/api/answers'
import { formatToDay } from '@/common/dateFormat'
import { keepUntouched } from '@/common/keepUntouched'
import { noValue } from '@/common/numberFormat'

export const genders = ['男', '女', '保密'] as const

/** The profile as the counselor edits it. An empty text stands for something that they have not told. */
interface ProfileForm {
  nickname: string
  gender: (typeof genders)[number] | ''
  birthDate: string
  heightCm: string
  weightKg: string
  introduction: string
  isRecommended: boolean
}

const dayOf = (date: string | null): string => {
  const day = formatToDay(date ?? '')
  return day === noValue ? '' : day
}

export const readProfile = (profile: CounselorProfile): ProfileForm => ({
  nickname: textOf(profile.bbsname),
  gender: genders.find((gender) => gender === profile.gender) ?? '',
  birthDate: dayOf(profile.birthDate),
  heightCm: textOf(profile.heightCm),
  weightKg: textOf(profile.weightKg),
  introduction: textOf(profile.introduction),
  isRecommended: isYes(profile.isRecommendToUser),
})

/** `stored` is the profile as the server has it. */
export const writeProfile = (form: ProfileForm, stored: CounselorProfile): CounselorProfileEdit =>
  keepUntouched({
    written: editOf(form),
    untouched: editOf(readProfile(stored)),
    stored: {
      ...stored,
      name: stored.bbsname, // the stored `name` is the legal one, which must not be published
      birthDate: editOf(readProfile(stored)).birthDate ?? stored.birthDate,
    },
  })

function editOf(form: ProfileForm): CounselorProfileEdit {
  return {
    name: form.nickname,
    gender: form.gender,
    introduction: form.introduction,
    isRecommendToUser: form.isRecommended,
    weightKg: numberOf(form.weightKg) ?? null,
    heightCm: numberOf(form.heightCm) ?? null,
    birthDate: form.birthDate ? `${form.birthDate} 00:00:00` : null,
  }
}
