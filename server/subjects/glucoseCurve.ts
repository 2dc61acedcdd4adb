import { doctorGlucoseEndpoints } from '@/api/doctorGlucose'
import type { LocalServers } from '../localServers'
import { refusalCode, refuse } from '../refuse'

/** The readings behind a patient's curve, for the patient and the counselor, and the text that goes with a shared one. */
export function glucoseCurve({ main, world }: LocalServers) {
  main.on(doctorGlucoseEndpoints.Doctor_BloodGraphicsData, ({ UserID }, user) => {
    const patients = user.role === '3' ? [user] : world.users.patientsOf(user)
    const patient = patients.find((owner) => owner.userNumber === Number(UserID) || (owner === user && !Number(UserID)))
      ?? refuse(refusalCode.refused, '无权查看该患者的血糖')
    return [[], world.readings(patient)]
  })

  main.on(doctorGlucoseEndpoints.GetShareDec, () => '这是我近期的血糖曲线。坚持监测，血糖变化心中有数，一起来控糖吧！')
}
