import type { LocalServers } from '../core/localServers'
import { followersOf } from './data'

/** The sample patient has followed the company's WeChat account. */
export function followsWeixin({ world }: LocalServers) {
  followersOf(world).add(world.users.sample('patient'))
}
