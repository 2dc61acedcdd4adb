import type { LocalServers } from '../core/localServers'
import { daysBefore, timeText } from '../world/times'
import { campaignsOf } from './campaigns'

const thisWeek = ({ world }: LocalServers) => ({
  StartTime: timeText(daysBefore(world.now(), 1)),
  EndTime: timeText(daysBefore(world.now(), -6)),
  Discount: 90,
})

/** On these days, buyers pay a tenth less. */
export function payingCostsLess(servers: LocalServers) {
  campaignsOf(servers.world).pay = thisWeek(servers)
}

/** On these days, friends who pay an order pay a tenth less. */
export function friendsPayLess(servers: LocalServers) {
  campaignsOf(servers.world).friendPay = thisWeek(servers)
}
