import type { ReturnHospitalState } from '@/api/hospitalData'
import { perOwner } from '../world/collections'
import type { Patient } from '../world/users'

/** Whether a patient's readings at home may go back to the hospital. */
export const returnConsentOf = perOwner((_: Patient): ReturnHospitalState => ({
  label: '<p>您的主治医生希望了解您出院后的血糖。同意后，您的血糖数据将<b>同步给您就诊的医院</b>。</p>',
  isAgree: 0,
  hasModule: 0,
}))
