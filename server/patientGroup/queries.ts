/*
 * Supplies the sample queries with which the patient and group screens of a counselor are opened.
 * Each path maps to a function made by counselorSees, whose callback turns a patient, and where
 * needed the counselor, into the parameters of that screen. Screens about one group use the first
 * group that the counselor has put together.
 */
import { counselorSees } from '../control/counselorSees'
import type { SampleQueries } from '../control/screenAnswers'
import type { Counselor, Patient } from '../world/users'
import { groupsOf, type OwnGroup, ownGroupWay } from './data'

const ofPatient = counselorSees(({ id, userNumber, name }) => ({ BbsuserId: id, UserId: userNumber, name }))
/**
 * The id goes into a list even though it is one patient. Without as const, dataType would widen
 * from the literal 1 to number.
 */
const toPatient = counselorSees(({ id }) => ({ selectData: [id], dataType: 1 as const }))

/** A group that the counselor has put together. */
const ownGroup =
  <Query>(query: (group: OwnGroup) => Query) =>
  (_: Patient, counselor: Counselor): Query | undefined => {
    // Only the first own group counts. A counselor without one gets undefined here, so the screen
    // has no query at all instead of one with a missing id.
    const [group] = groupsOf(counselor).own
    return group && query(group)
  }

const queries: SampleQueries = {
  '/pages/doctor/patient/doctor-patient-manage/doctor-patient-manage': ofPatient,
  '/pages/doctor/patient/doctor-patient-manage-group/doctor-patient-manage-group': ofPatient,
  '/pages/doctor/patient/doctor-patient-more/doctor-patient-more': counselorSees(() => ({
    wayId: 5,
    wayName: '我的患者',
  })),
  '/pages/doctor/patient/doctor-edit-group/doctor-edit-group': counselorSees(
    ownGroup(({ id }) => ({ wayId: ownGroupWay, dataId: id })),
  ),
  '/pages/doctor/patient/doctor-patient-group-setting/doctor-patient-group-setting': counselorSees(
    ownGroup(({ id, name }) => ({ wayId: ownGroupWay, dataId: id, wayName: name })),
  ),
  '/pages/doctor/patient/doctor-select-group/doctor-select-group': counselorSees(
    ownGroup(({ id, name, members }) => ({
      type: 0,
      group: [{ WayId: ownGroupWay, Way: name, PatientsCount: members.size, DataId: id }],
    })),
  ),
  '/pages/doctor/patient/doctor-select-patient/doctor-select-patient': counselorSees(() => ({ type: 0 })),
  '/pages/doctor/patient/doctor-mass-message/doctor-mass-message': toPatient,
  '/pages/doctor/patient/doctor-select-report/doctor-select-report': toPatient,
}
export default queries
