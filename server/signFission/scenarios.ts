import type { LocalServers } from '../core/localServers'
import { activityOf, collectionOf, signInsNeeded } from './data'

/** One sign-in is missing. */
export function signFissionIsNearlyDone({ world }: LocalServers) {
  collectionOf(world.users.sample('patient')).earlier = signInsNeeded - 1
}

/** Whoever has signed in can collect twice as many on that day. */
export function signFissionGivesMore({ world }: LocalServers) {
  activityOf(world).mostADay.after = 20
}

export function signFissionIsOver({ world }: LocalServers) {
  activityOf(world).isOver = true
}
