import { endpoint } from '@/common/endpoint'
import { isRow, numberOf, rowsOf, textOf, withTexts } from './answers'

/** A patient on the poster of the doctors' day. */
export interface PosterPatient {
  /** Address of the head picture. */
  img: string
  name: string
  /** Days in the counselor's management. */
  manageDay?: number
  /** Readings on target, from 0 to 1. */
  sugarRatio?: number
}

/** A field is empty until the counselor has filled it in. */
interface CounselorProfile {
  name: string
  /** "男", "女" or "保密" */
  gender: string
  birthDate: string
  heightCm: string
}

/** What the greeting of the doctors' day is made of. */
export const doctorDayEndpoints = {
  Getpatients: endpoint.get<{ size: number }, PosterPatient[]>('/2022/DoctorDay/getpatients', (answer) =>
    rowsOf(answer).map((row) => ({
      img: textOf(row.img),
      name: textOf(row.name),
      manageDay: numberOf(row.manageDay),
      sugarRatio: numberOf(row.sugarRatio),
    })),
  ),
  /** The counselor's own profile. */
  getConsultantInfo: endpoint.getNew<void, CounselorProfile>('/MyHome/getConsultantInfo', (answer) =>
    withTexts(isRow(answer) ? answer : {}, 'name', 'gender', 'birthDate', 'heightCm'),
  ),
}
