import { patientInfo as patientInfoEndpoints } from '@/api/patientInfo'
import type { LocalServers } from '../core/localServers'
import { patientFor } from '../core/patientFor'
import { refusalCode, refuse } from '../core/refuse'
import { identityOf } from './data'

const isIdCard = (number: string) => /^\d{17}[\dXx]$/.test(number)

/** Who a patient is by the identity card. */
export default function patientInfo({ main, newApi: { patients } }: LocalServers) {
  main.on(patientInfoEndpoints.getyhbh, ({ bbsuserid }, user) => patientFor(user, { BbsuserId: bbsuserid }).userNumber)
  patients.onGet(patientInfoEndpoints.getIDCard, (_, patient) => identityOf(patient).idCard)
  patients.on(patientInfoEndpoints.setIDCard, ({ idcard }, patient) => {
    if (!isIdCard(idcard)) refuse(refusalCode.refused, '身份证号不正确')
    identityOf(patient).idCard = idcard
  })
  patients.on(patientInfoEndpoints.setIDCardAndName, ({ name, idcard }, patient) => {
    if (!name || !isIdCard(idcard)) refuse(refusalCode.refused, '姓名或身份证号不正确')
    identityOf(patient).idCard = idcard
  })
}
