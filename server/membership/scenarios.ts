/*
 * Moves the end of the sample patient's present membership to three days before the world's
 * current time, if there is one.
 */
import type { LocalServers } from '../core/localServers'
import { daysBefore } from '../world/times'
import { membershipOf } from './data'

export function membershipHasEnded({ world }: LocalServers) {
  const { present } = membershipOf(world.users.sample('patient'))
  if (present) present.end = daysBefore(world.now(), 3)
}
