import type { CounselorApplication } from '@/api/registCounselor'
import { perOwner } from '../world/collections'
import type { Counselor } from '../world/users'

export type Application = Pick<CounselorApplication, 'Certificate' | 'HospitalProvince' | 'HospitalCity'>

/** What a counselor's latest application said, besides what stands in the account. */
export const applicationOf = perOwner(({ province, city }: Counselor): Application => ({
  Certificate: '/local/files/app/img/login/counselor_certificate03.jpg',
  HospitalProvince: province,
  HospitalCity: city,
}))
