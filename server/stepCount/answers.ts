/*
 * Answers with step counts from stepsOf: a counselor gets a list with today's number for each
 * patient, and either role can ask for the days of one person by unionid.
 */
import { stepCountEndpoints } from '@/api/stepCount'
import type { LocalServers } from '../core/localServers'
import { patientsFor } from '../core/patientFor'
import { refusalCode, refuse } from '../core/refuse'
import { stepsOf } from './data'

/** The steps that WeChat counts for patients. */
export default function stepCount({ main }: LocalServers) {
  main.counselors.on(stepCountEndpoints.GetPatientWalkNum, (_, counselor) =>
    patientsFor(counselor).map((patient) => {
      // days starts with today. A patient who has not linked WeChat has an empty unionid, and drbs
      // is then empty too.
      const { unionid, days } = stepsOf(patient)
      return { headimg: patient.avatar, yhxm: patient.name, drbs: unionid && (days[0]?.num ?? ''), unionid }
    }),
  )
  main.on(stepCountEndpoints.GetWalkNum, ({ unionid }, user) => {
    // This has to come before the search: patients who are not linked all have an empty unionid,
    // so an empty one would match the first of them.
    if (!unionid) return user.role === '3' ? stepsOf(user).days : []
    const patient = patientsFor(user).find((one) => stepsOf(one).unionid === unionid)
    return patient ? stepsOf(patient).days : refuse(refusalCode.refused, '无权查看该患者的资料')
  })
}
