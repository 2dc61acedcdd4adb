import { doctorGlucoseEndpoints } from '@/api/doctorGlucose'
import type { LocalServers } from '../localServers'
import { readingsFor } from './readingsFor'

/** The readings behind a patient's curve, for the patient and the counselor, and the text that goes with a shared one. */
export function glucoseCurve(servers: LocalServers) {
  const { main } = servers

  main.on(doctorGlucoseEndpoints.Doctor_BloodGraphicsData, ({ UserID }, user) => [
    [],
    readingsFor(servers, user, UserID),
  ])

  main.on(doctorGlucoseEndpoints.GetShareDec, () => '这是我近期的血糖曲线。坚持监测，血糖变化心中有数，一起来控糖吧！')
}
