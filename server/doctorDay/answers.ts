/*
 * Lists a counselor's first `size` patients, each with the days of care and the share of glucose
 * readings on target.
 */
import { doctorDayEndpoints } from '@/api/doctorDay'
import type { LocalServers } from '../core/localServers'
import { readingsOf } from '../glucose/data'
import { daysWithCounselor } from '../patientGroup/care'

/** A counselor's greeting on the doctors' day. */
export default function doctorDay({ main, world }: LocalServers) {
  main.counselors.onGet(doctorDayEndpoints.Getpatients, ({ size }, counselor) =>
    world.users
      .patientsOf(counselor)
      .slice(0, Number(size))
      .map((patient) => {
        const readings = readingsOf(patient)
        // With 30 of 40 readings normal the ratio is 0.75. Without readings it is 0, since 0 / 0
        // would give NaN.
        const onTarget = readings.filter(({ xtgd }) => xtgd === 'NORMAL')
        return {
          img: patient.avatar,
          name: patient.name,
          manageDay: daysWithCounselor(patient),
          sugarRatio: readings.length ? onTarget.length / readings.length : 0,
        }
      }),
  )
}
