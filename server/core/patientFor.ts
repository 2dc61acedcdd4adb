import { type BbsuserId, sameId, type UserId } from '@/common/ids'
import type { Patient, User } from '../world/users'
import { worldOf } from '../world/users'
import { teamPatientsFor } from '../patientGroup/data'
import { ledPatientsOf } from '../team/data'
import { refusalCode, refuse } from './refuse'

/** How a request names a patient: by the community user id, the user number, or both. */
interface Named {
  BbsuserId?: BbsuserId
  UserId?: UserId
}

/** The patients whose data a user may see: patients see only themselves, counselors their own patients. */
export function patientsFor(user: User): Patient[] {
  return user.role === '3' ? [user] : worldOf(user).users.patientsOf(user)
}

/**
 * Finds the patient whom a request names. Refuses if the user may not see that patient, or if the two ids belong to
 * different people. Counselors may also name patients whom their team has opened to its members, and the administrator
 * of a team all patients of the team. A patient who names nobody means themselves: without a meter they do not know
 * their user number.
 */
export function patientFor(user: User, { BbsuserId: id, UserId: number }: Named): Patient {
  const isGiven = (given: BbsuserId | UserId | undefined) => given !== undefined && !!Number(given)
  const isMeant = (patient: Patient) =>
    (isGiven(id) || isGiven(number) || patient === user)
    && (!isGiven(id) || sameId(patient.id, id))
    && (!isGiven(number) || sameId(patient.userNumber, number))
  const found =
    patientsFor(user).find(isMeant)
    ?? (user.role === '1' && (teamPatientsFor(user).find(isMeant) ?? ledPatientsOf(user).find(isMeant)))
  return found || refuse(refusalCode.refused, '无权查看该患者的资料')
}
