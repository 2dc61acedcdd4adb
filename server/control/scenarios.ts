/*
 * Orders failures or delays that last for an unlimited number of calls, until `healthy` clears
 * them.
 */
import type { LocalServers } from '../core/localServers'

export function offline({ faults }: LocalServers) {
  faults.next('/', { offline: true, times: Infinity })
}
export function slow({ faults }: LocalServers) {
  faults.next('/', { delayMs: 3000, times: Infinity })
}

/** All ordered failures end. */
export function healthy({ faults }: LocalServers) {
  faults.clear()
}
