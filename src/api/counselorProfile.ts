import { endpoint } from '@/common/endpoint'
import { recordOf } from './answers'

type Text = string | null
type Measure = number | string | null

/** The logged-in counselor's own profile. null stands for what they have not entered. */
export interface CounselorProfile {
  /** The nickname, which everybody sees. */
  bbsname: Text
  /** The legal name. */
  name: Text
  /** "男", "女" or "保密" */
  gender: Text
  birthDate: Text
  heightCm: Measure
  weightKg: Measure
  introduction: Text
  /** The app may recommend the counselor to other patients. */
  isRecommendToUser: boolean | number | null
  department: Text
  position: Text
  hospitalName: Text
  registerDate: Text
}

/** The part of the profile that the counselor can change. */
export interface CounselorProfileEdit extends Pick<
  CounselorProfile,
  'gender' | 'birthDate' | 'heightCm' | 'weightKg' | 'introduction' | 'isRecommendToUser'
> {
  /** The nickname, not the legal name. */
  name: Text
}

export const consultantInfoEndpoints = {
  getConsultantInfo: endpoint.getNew<void, CounselorProfile>('/MyHome/getConsultantInfo', recordOf),
  /** Answers the saved profile. */
  setConsultantInfo: endpoint.postNew<CounselorProfileEdit, CounselorProfile>('/MyHome/setConsultantInfo', recordOf),
}
