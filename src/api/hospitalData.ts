import { endpoint } from '@/common/endpoint'

export interface WardSettings {
  /** 0: the ward's readings are linked to the patient without the identity card. */
  RelationWay: number
}

/** Glucose measured on hospital wards (main API). */
export const hospitalDataEndpoints = {
  GetInHospitalSettingInfo: endpoint<void, WardSettings | null>('/InHosptialGlucoseData/GetInHospitalSettingInfo'),
}
