import { endpoint } from '@/common/endpoint'
import type { UserId } from '@/common/ids'
import { flagOf, recordOf } from './answers'

/** Glucose values that raise an alarm, in mmol/L. */
export interface CriticalValues {
  sugarLow: number
  sugarHigh: number
}

/** When messages reach the user, and what they warn of. */
export const noticeSettingEndpoints = {
  /** Whether the user follows the company's WeChat account; without that no message comes by WeChat. */
  isSubWx: endpoint.getNew<void, boolean | 0>('/MyHome/isSubWx', flagOf),
  GetPatientSugarCrisis: endpoint.get<{ ysbh: UserId }, CriticalValues>(
    '/PatientSugarCrisisNotice/GetPatientSugarCrisis/2.9.3',
    recordOf,
  ),
}
