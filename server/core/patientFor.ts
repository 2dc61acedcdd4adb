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

/** The patients whose data a user may see: a patient sees only himself, a counselor his own patients. */
export function patientsFor(user: User): Patient[] {
  return user.role === '3' ? [user] : worldOf(user).users.patientsOf(user)
}

/**
 * Finds the patient whom a request names, and refuses if the user may not see him or if the two ids belong to different
 * people. A counselor may also name patients whom his team has opened to its members, and the administrator of a team all
 * patients of the team. A patient who names nobody means himself: without a meter he does not know his user number.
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
