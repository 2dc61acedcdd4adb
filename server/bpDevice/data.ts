import type { BpMeterBinding } from '@/api/bpDevice'
import { sameId } from '@/common/ids'
import { perWorld } from '../world/collections'
import { type User, worldOf } from '../world/users'

/** The networked blood-pressure meters that have an owner. Every other IMEI is free to be bound. */
export const bpMetersOf = perWorld(({ users }): BpMeterBinding[] => [
  { Id: 7001, UserId: users.sample('patient').userNumber, IMEI: '868120045512347', IsDelete: 0 },
])

export function bpMeterOf(user: User): BpMeterBinding | undefined {
  return bpMetersOf(worldOf(user)).find(({ UserId }) => sameId(UserId, user.userNumber))
}
