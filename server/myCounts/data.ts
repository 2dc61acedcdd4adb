import { perOwner } from '../world/collections'
import type { User } from '../world/users'

/** The counters of the 我的 tab as they were when the user last looked, by the counters' ids. */
export const seenCountsOf = perOwner((_: User) => new Map<number, number>())
