import { type DailySuggestionGroup, sugarPlanEndpoints } from '@/api/sugarPlan'
import { type BbsuserId, userId, type UserId } from '@/common/ids'
import { getNew, post } from '@/common/request'
import { checkEmpty } from '@/common/storage'

/** The patient of whom a counselor reads. */
export interface OtherPatient {
  bbsid: BbsuserId
  /** 0 for one without a meter. */
  yhbh: UserId
}

/** Patients ask for their own programme, counselors for a patient's. The servers have different paths for the two. */
export const loadTestPlan = (patient?: OtherPatient) =>
  patient ? getNew(sugarPlanEndpoints.WeekSuggest, known(patient)) : getNew(sugarPlanEndpoints.getSugarPlan, {})

/** Only the kinds of advice that hold any. */
export async function loadAdvice(patient?: OtherPatient): Promise<DailySuggestionGroup[]> {
  const groups = await (patient
    ? getNew(sugarPlanEndpoints.DailySuggest, known(patient))
    : getNew(sugarPlanEndpoints.getDailySuggests))
  return groups.filter(({ DailySugges }) => DailySugges.length)
}

export const loadRemark = (patient?: OtherPatient) =>
  post(sugarPlanEndpoints.getWeekSuggestRemark, {
    userid: patient?.yhbh ?? userId(0),
    ...(patient && { pat_bbsid: patient.bbsid }),
  })

const known = ({ bbsid, yhbh }: OtherPatient) => ({ bbsid, ...(!checkEmpty(yhbh) && { yhbh }) })
