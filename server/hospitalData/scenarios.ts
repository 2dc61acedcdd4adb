import type { LocalServers } from '../core/localServers'
import { returnConsentOf } from './data'

/** The sample patient's hospital asks for the readings at home. */
export function returnToHospital({ world }: LocalServers) {
  returnConsentOf(world.users.sample('patient')).hasModule = 1
}
