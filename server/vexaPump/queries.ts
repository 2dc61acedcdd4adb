/*
 * Supplies sample parameters for the pump pages. Patients' pages take number and Bluetooth details
 * from the user's own pump through ownPump; doctors' pages wrap their function in counselorSees,
 * which hands it a patient. All read the same pumpOf record.
 */
import { counselorSees } from '../control/counselorSees'
import type { SampleQueries } from '../control/screenAnswers'
import type { User } from '../world/users'
import { pumpOf } from './data'

/** A patient's own pump, whose phone also reads it. */
function ownPump(user: User | undefined) {
  // Other roles get undefined, which the && and ?. below pass on as no parameters.
  if (user?.role !== '3') return undefined
  // A patient without a pump still gets an object, with empty texts in it, so these pages do
  // receive parameters.
  const { number = '', bleAddress = '', bleName = '' } = pumpOf(user).bound?.device ?? {}
  return { number, ble: { bleAddress, bleName } }
}
const bleOf = (user: User | undefined) => ownPump(user)?.ble

const queries: SampleQueries = {
  '/pages/vexapump/vexapump-data-mode/vexapump-data-mode': (user) => {
    // The pages differ in shape: this one and the history want the Bluetooth fields and number
    // side by side, the two device pages the Bluetooth fields alone.
    const pump = ownPump(user)
    return pump && { ...pump.ble, number: pump.number }
  },
  '/pages/vexapump/vexapump-data-history/vexapump-data-history': (user) => {
    const pump = ownPump(user)
    return pump && { ...pump.ble, number: pump.number, type: 'HISTORY_TYPE_BIG_DOSAGE' }
  },
  '/pages/vexapump/vexapump-device-manage/vexapump-device-manage': bleOf,
  '/pages/vexapump/vexapump-device-info/vexapump-device-info': bleOf,
  '/pages/doctor/patient/doctor-vexapump/vexapump-data/vexapump-data': counselorSees((patient) => ({
    number: pumpOf(patient).bound?.device.number,
    UserId: patient.userNumber,
  })),
  '/pages/doctor/patient/doctor-vexapump/vexapump-data-mode/vexapump-data-mode': counselorSees((patient) => ({
    number: pumpOf(patient).bound?.device.number,
    mode: 1,
  })),
  '/pages/doctor/patient/doctor-vexapump/vexapump-data-history/vexapump-data-history': counselorSees((patient) => ({
    number: pumpOf(patient).bound?.device.number,
    type: 'HISTORY_TYPE_BIG_DOSAGE',
  })),
}
export default queries
