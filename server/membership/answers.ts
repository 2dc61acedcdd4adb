/*
 * Answers what memberships are on offer, which one the user has, and whether they may buy.
 */
import { membershipEndpoints } from '@/api/membership'
import type { LocalServers } from '../core/localServers'
import { mayBuy, membershipRecord, offersFor } from './data'

/** The paid membership; the shop takes its orders. */
export default function membership({ newApi, world }: LocalServers) {
  // Open to visitors who are not logged in; without a user the hospital's offer is left out.
  newApi.anyone.onGet(membershipEndpoints.getOpenActivity, (_, user) => offersFor(world, user))
  newApi.onGet(membershipEndpoints.getUserPlusMembership, (_, user) => membershipRecord(user))
  newApi.onGet(membershipEndpoints.canOpenActivity, (_, user) => mayBuy(user))
}
