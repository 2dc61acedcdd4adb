import type { LocalServers } from '../core/localServers'
import { activityOf } from './data'

/** Few days are enough, so that the award waits to be claimed. */
export function signInAwardIsReady({ world }: LocalServers) {
  activityOf(world).daysNeeded = 3
}
