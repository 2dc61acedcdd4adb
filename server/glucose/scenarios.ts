import type { LocalServers } from '../core/localServers'
import { buildReadings, readingsOf } from './data'

/** The sample patient has measured for a year: a long list. */
export function yearOfReadings({ world }: LocalServers) {
  const patient = world.users.sample('patient')
  readingsOf(patient).splice(0, Infinity, ...buildReadings(patient, 365))
}
