/*
 * Polls the readings every two seconds and pushes a message when a patient's first listed reading
 * has changed since the last look. The polling lasts until the socket closes.
 */
import type { WebSocket } from 'ws'
import type { PushMessage } from '@/nativeplugins/youMengPushPlugin'
import { readingsOf } from '../glucose/data'
import { isAlarming, isUndisturbed } from '../noticeSetting/data'
import type { Patient, User } from '../world/users'
import type { World } from '../world/world'

const lookEveryMs = 2_000

/**
 * Stands for the push service. Patients' phones hear of their own new readings, counselors' phones of those of their
 * patients.
 */
export function servePushes(socket: WebSocket, user: User, world: World): void {
  const newest = new Map<Patient, number | undefined>()

  function look(): void {
    const patients = user.role === '3' ? [user] : world.users.patientsOf(user).filter(readingsOf.isBuilt)
    for (const patient of patients) {
      const [reading] = readingsOf(patient)
      // A patient met for the first time only sets the starting point. No readings are remembered
      // as `undefined`, so a first reading later on still counts as new.
      const isNew = newest.has(patient) && newest.get(patient) !== reading?.xtbh
      newest.set(patient, reading?.xtbh)
      if (!isNew || !reading) continue
      // The critical message replaces the ordinary one; a counselor never gets both for one
      // reading.
      if (user.role === '1' && isAlarming(reading, user) && !isUndisturbed(user))
        send({ push_type: 'NOTIFICATION_CRISIS', BbsuserId: patient.id, UserId: patient.userNumber })
      else send({ push_type: 'PATIENT_NEW_GLUCOSE', xtbh: reading.xtbh })
    }
  }
  const send = (message: PushMessage) => socket.send(JSON.stringify(message))

  // Sends nothing, but records the starting point, so that a reading made before the first tick is
  // noticed.
  look()
  const timer = setInterval(look, lookEveryMs)
  socket.on('close', () => clearInterval(timer))
}
