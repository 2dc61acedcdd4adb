/*
 * Lets counselors read and edit their profile, and adds the nickname to their account information.
 * An edit is stored in two places: what belongs to the profile goes into the record of
 * `profileOf`, sex and birth date into the counselor. `profileRecord` joins both again for the
 * answer.
 */
import { accountEndpoints } from '@/api/account'
import { consultantInfoEndpoints } from '@/api/counselorProfile'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { profileOf, profileRecord } from './data'

/** A counselor's own profile. */
export default function counselorProfile({ newApi: { counselors } }: LocalServers) {
  counselors.onGet(consultantInfoEndpoints.getConsultantInfo, (_, counselor) => profileRecord(counselor))
  counselors.on(consultantInfoEndpoints.setConsultantInfo, (edit, counselor) => {
    // `refuse` throws, so a blank nickname leaves everything unchanged.
    if (!edit.name?.trim()) refuse(refusalCode.refused, '昵称不能为空')
    // `Number(null)` is 0, so a missing measure is caught first and stays null; "170" becomes 170.
    const measure = (value: number | string | null) => (value === null || value === '' ? null : Number(value))
    Object.assign(profileOf(counselor), {
      nickname: edit.name,
      introduction: edit.introduction ?? '',
      isRecommended: !!edit.isRecommendToUser,
      heightCm: measure(edit.heightCm),
      weightKg: measure(edit.weightKg),
    })
    const sex = edit.gender === '男' || edit.gender === '女' ? edit.gender : ''
    // Keeps "yyyy-MM-dd" and cuts off a time that follows it.
    Object.assign(counselor, { sex, birthDate: edit.birthDate?.slice(0, 10) ?? '' })
    return profileRecord(counselor)
  })
  counselors.extend(accountEndpoints.getConsultantAccountInfo, (counselor) => ({ name: profileOf(counselor).nickname }))
}
