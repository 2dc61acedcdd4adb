import type { LocalServers } from '../core/localServers'
import { daysBefore, timeText } from '../world/times'
import { campaignsOf } from './campaigns'

const thisWeek = ({ world }: LocalServers) => ({
  StartTime: timeText(daysBefore(world.now(), 1)),
  EndTime: timeText(daysBefore(world.now(), -6)),
  Discount: 90,
})

/** Whoever pays these days pays a tenth less. */
export function payingCostsLess(servers: LocalServers) {
  campaignsOf(servers.world).pay = thisWeek(servers)
}

/** The same for an order that a friend pays. */
export function friendsPayLess(servers: LocalServers) {
  campaignsOf(servers.world).friendPay = thisWeek(servers)
}
