import { endpoint } from '@/common/endpoint'
import type { UserId } from '@/common/ids'
import type { GlucoseListQuery, GlucoseRecord } from './glucose'
import { readReadingLists, readReadings } from './glucoseAnswers'
import { textOf } from './answers'

interface OfPatient {
  UserID: UserId
}

/** A patient's glucose readings as their counselor sees them, and the patient's own curve. */
export const doctorGlucoseEndpoints = {
  /** Newest first. */
  Doctor_BloodSugarData: endpoint
    .post<GlucoseListQuery, GlucoseRecord[]>('/DoctorPatienBloodsugarInfo/BloodsugarList/2.9.3/', readReadings)
    .ofOwner('UserID', '血糖仪'),
  /** Several lists; the second one holds the readings, newest first. */
  Doctor_BloodGraphicsData: endpoint
    .post<OfPatient, GlucoseRecord[][]>('/DoctorPatienBloodsugarInfo/BloodsugarCurve/2.9.3/', readReadingLists)
    .ofOwner('UserID', '血糖仪'),
  /** Several lists; the first one holds the readings of the latest days, in the order of the curve. */
  GetPatientGlucoseDataForWechat: endpoint
    .post<OfPatient, GlucoseRecord[][]>('/DoctorPatienBloodsugarInfo/GetPatientGlucoseDataForWechat', readReadingLists)
    .ofOwner('UserID', '血糖仪'),
  /** The text that goes with a shared picture. */
  GetShareDec: endpoint.post<{ sharetype: '血糖曲线' }, string>('/BloodSugarCurveShareDes/GetShareDec/2.9.3/', textOf),
}
