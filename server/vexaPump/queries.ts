import type { SampleQueries } from '../control/screenAnswers'
import type { User } from '../world/users'
import type { World } from '../world/world'
import { pumpOf } from './data'

function ofPump(user: User | undefined, { users }: World) {
  const patient = users.sample('patient')
  return user?.role === '1' ? { number: pumpOf(patient).bound?.device.number, UserId: patient.userNumber } : undefined
}

/** A patient's own pump, whose phone also reads it. */
function ownPump(user: User | undefined) {
  if (user?.role !== '3') return undefined
  const { number = '', bleAddress = '', bleName = '' } = pumpOf(user).bound?.device ?? {}
  return { number, bleAddress, bleName }
}

const queries: SampleQueries = {
  '/pages/vexapump/vexapump-data-mode/vexapump-data-mode': ownPump,
  '/pages/vexapump/vexapump-data-history/vexapump-data-history': (user) => {
    const pump = ownPump(user)
    return pump && { ...pump, type: 'HISTORY_TYPE_BIG_DOSAGE' }
  },
  '/pages/vexapump/vexapump-device-manage/vexapump-device-manage': ownPump,
  '/pages/vexapump/vexapump-device-info/vexapump-device-info': ownPump,
  '/pages/doctor/patient/doctor-vexapump/vexapump-data/vexapump-data': ofPump,
  '/pages/doctor/patient/doctor-vexapump/vexapump-data-mode/vexapump-data-mode': (user, world) => {
    const pump = ofPump(user, world)
    return pump && { number: pump.number, mode: 1 }
  },
  '/pages/doctor/patient/doctor-vexapump/vexapump-data-history/vexapump-data-history': (user, world) => {
    const pump = ofPump(user, world)
    return pump && { number: pump.number, type: 'HISTORY_TYPE_BIG_DOSAGE' }
  },
}
export default queries
