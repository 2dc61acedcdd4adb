/*
 * Serves glucose readings for curves, after `patientFor` has found the patient for the asking
 * user.
 */
import { doctorGlucoseEndpoints } from '@/api/doctorGlucose'
import type { LocalServers } from '../core/localServers'
import { patientFor } from '../core/patientFor'
import { readingsOf } from '../glucose/data'
import { daysBefore, timeText } from '../world/times'

/** The readings behind a patient's curve, and the text that goes with a shared curve. */
export default function doctorGlucose({ main, world }: LocalServers) {
  main.on(doctorGlucoseEndpoints.Doctor_BloodGraphicsData, ({ UserID }, user) => [
    [],
    readingsOf(patientFor(user, { UserId: UserID })),
  ])

  main.on(doctorGlucoseEndpoints.GetPatientGlucoseDataForWechat, ({ UserID }, user) => {
    // Six days back, so that today is the seventh. Times compare as text because they begin with
    // the year and have fixed widths.
    const firstOfSeven = timeText(daysBefore(world.now(), 6))
    const readings = readingsOf(patientFor(user, { UserId: UserID }))
    // `filter` makes a new array, so `reverse` puts the oldest first without turning the stored
    // list round.
    return [readings.filter(({ xtsjm }) => xtsjm >= firstOfSeven).reverse()]
  })

  main.on(doctorGlucoseEndpoints.GetShareDec, () => '这是我近期的血糖曲线。坚持监测，血糖变化心中有数，一起来控糖吧！')
}
