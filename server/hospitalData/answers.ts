import { hospitalData as hospitalDataEndpoints, returnHospital } from '@/api/hospitalData'
import type { LocalServers } from '../core/localServers'
import { returnConsentOf } from './data'

/** Whether patients see their readings from hospital wards, and whether the hospital sees those from home. */
export default function hospitalData({ main, newApi }: LocalServers) {
  main.patients.onGet(hospitalDataEndpoints.GetInHospitalSettingInfo, () => ({ RelationWay: 1 }))

  newApi.patients.onGet(returnHospital.getReturnHospitalState, (_, patient) => returnConsentOf(patient))
  newApi.patients.on(returnHospital.setReturnHospitalState, ({ isAgree }, patient) => {
    returnConsentOf(patient).isAgree = isAgree ? 1 : 0
  })
}
