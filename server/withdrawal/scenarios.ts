import type { LocalServers } from '../core/localServers'
import { daysBefore } from '../world/times'
import { withdrawalsOf } from './data'

/** A week passes for all that was withdrawn: it arrives, or comes back from a wrong card. */
export function withdrawalsEnd({ world }: LocalServers) {
  for (const counselor of world.users.counselors().filter(withdrawalsOf.isBuilt))
    for (const withdrawal of withdrawalsOf(counselor))
      withdrawal.appliedAt = daysBefore(withdrawal.appliedAt, 7, 10, 32)
}
