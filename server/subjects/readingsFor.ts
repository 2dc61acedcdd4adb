import type { GlucoseRecord } from '@/api/glucose'
import type { LocalServers } from '../localServers'
import { refusalCode, refuse } from '../refuse'
import type { Patient, User } from '../world/users'

/** Whose readings a user may see: the patient's own, the counselor's patients'. */
export const patientsOf = ({ world }: LocalServers, user: User): Patient[] =>
  user.role === '3' ? [user] : world.users.patientsOf(user)

/** The readings of the patient with this user number. A patient without a meter has none in the token, and so sends none. */
export function readingsFor(servers: LocalServers, user: User, userNumber: string | number): GlucoseRecord[] {
  const patient = patientsOf(servers, user).find(
    (owner) => owner.userNumber === Number(userNumber) || (owner === user && !Number(userNumber)),
  )
  return servers.world.readings(patient ?? refuse(refusalCode.refused, '无权查看该患者的血糖'))
}
