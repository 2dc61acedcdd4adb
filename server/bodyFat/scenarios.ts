import type { LocalServers } from '../core/localServers'
import { foundScale, scaleOf } from './data'

/** The sample patient and the sample counselor have a scale. */
export function boundScale({ world }: LocalServers) {
  for (const name of ['patient', 'counselor'] as const) scaleOf(world.users.sample(name)).binding = foundScale
}
