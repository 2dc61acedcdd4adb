import { perOwner } from '../world/collections'
import type { User } from '../world/users'

/** How high the counters of the 我的 tab were when the user last looked, by their ids. */
export const seenCountsOf = perOwner((_: User) => new Map<number, number>())
