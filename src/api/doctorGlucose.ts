import { endpoint } from '@/common/endpoint'
import type { GlucoseListQuery, GlucoseRecord } from './glucose'

interface OfPatient {
  /** The patient's user number. */
  UserID: string | number
}

/** A patient's glucose readings in a counselor's hands, and the patient's own curve (all `post`). */
export const doctorGlucoseEndpoints = {
  /** Newest first. */
  Doctor_BloodSugarData: endpoint<GlucoseListQuery, GlucoseRecord[]>(
    '/DoctorPatienBloodsugarInfo/BloodsugarList/2.9.3/',
  ),
  /** Several lists; the second one holds the readings, newest first. */
  Doctor_BloodGraphicsData: endpoint<OfPatient, GlucoseRecord[][]>(
    '/DoctorPatienBloodsugarInfo/BloodsugarCurve/2.9.3/',
  ),
  /** Several lists; the first one holds the readings of the latest days, in the order of the curve. */
  GetPatientGlucoseDataForWechat: endpoint<OfPatient, GlucoseRecord[][]>(
    '/DoctorPatienBloodsugarInfo/GetPatientGlucoseDataForWechat',
  ),
  /** The text that goes with a shared picture. */
  GetShareDec: endpoint<{ sharetype: '血糖曲线' }, string>('/BloodSugarCurveShareDes/GetShareDec/2.9.3/'),
}
