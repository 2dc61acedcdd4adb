import type { LocalServers } from '../core/localServers'
import { updateOf } from './data'

/** A new version that installs itself at the next start, or asks first. */
export function silentUpdate({ world }: LocalServers) {
  updateOf(world).kind = 'silent'
}
export function offeredUpdate({ world }: LocalServers) {
  updateOf(world).kind = 'prompt'
}

/** A new version of the native shell, for the manual check. */
export function nativeUpdate({ world }: LocalServers) {
  updateOf(world).kind = 'native'
}
