/*
 * Supplies sample query parameters for the patient pages, keyed by page path. Each entry hands
 * counselorSees a function that turns a patient, and where needed the counselor, into the
 * parameters of that page.
 */
import { counselorSees } from '../control/counselorSees'
import type { SampleQueries } from '../control/screenAnswers'
import type { Counselor, Patient } from '../world/users'
import { sumOf, workloadOf } from '../workload/data'
import { casesOf } from './caseRecords'

/**
 * All but the last field describe the patient or are fixed; adminUserId comes from the counselor.
 */
const reference = ({ id, userNumber, ssoId }: Patient, { adminUserId }: Counselor) => ({
  BbsuserId: id,
  UserId: userNumber,
  SsoId: ssoId,
  Workload: 0,
  UserRemark: '',
  adminUserId,
})
/**
 * Carries the same two ids as reference under other spellings: bbsUserId here, BbsuserId there.
 * Keys are case-sensitive, so the two helpers cannot stand in for each other.
 */
const caseOwner = ({ id, userNumber }: Patient) => ({ bbsUserId: id, userId: userNumber })

/**
 * The detail page of a case gets the nid of the newest record, or undefined if the patient has
 * none. Asking for it also builds that patient's records, which find in the case handlers needs
 * before it can see them. firstLxbh is 4, the section that summaryOf lists first.
 */
const queries: SampleQueries = {
  '/pages/doctor/patient/doctor-patient-detail/doctor-patient-detail': counselorSees(reference),
  '/pages/doctor/patient/doctor-patient-glucose-scheme/doctor-patient-glucose-scheme': counselorSees(
    (patient, counselor) => ({ info: reference(patient, counselor), name: patient.name }),
  ),
  '/pages/doctor/patient/doctor-patient-relative/doctor-patient-relative': counselorSees(({ id }) => ({
    BbsuserId: id,
  })),
  '/pages/doctor/patient/doctor-patient-detail-add-remark/doctor-patient-detail-add-remark': counselorSees(
    ({ id, userNumber }) => ({ BbsuserId: id, UserId: userNumber }),
  ),
  '/pages/doctor/patient/doctor-patient-plan/doctor-patient-plan-suggest-add/doctor-patient-plan-suggest-add':
    counselorSees(({ id, userNumber }) => ({ BbsuserId: id, yhbh: userNumber })),
  '/pages/doctor/patient/doctor-patient-detail-workload-detail/doctor-patient-detail-workload-detail': counselorSees(
    (patient) => ({ bbsUserId: patient.id, count: String(sumOf(workloadOf(patient))) }),
  ),
  '/pages/doctor/patient/doctor-patient-case-records/doctor-patient-case-records': counselorSees(caseOwner),
  '/pages/doctor/patient/doctor-patient-detail-detail/doctor-patient-detail-detail': counselorSees((patient) => ({
    ...caseOwner(patient),
    caseId: casesOf(patient)[0]?.nid,
    firstLxbh: 4,
  })),
  '/pages/doctor/patient/doctor-patient-detail-detail-add-oral-drug/doctor-patient-detail-detail-add-oral-drug':
    counselorSees(caseOwner),
  '/pages/doctor/patient/doctor-patient-detail-detail-add-injection-drug/doctor-patient-detail-detail-add-injection-drug':
    counselorSees(caseOwner),
}
export default queries
