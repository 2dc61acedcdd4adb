import type { CriticalValues } from '@/api/noticeSetting'
import { perOwner, perWorld } from '../world/collections'
import { isNew, type User } from '../world/users'

/** Who follows the company's WeChat account. */
export const followersOf = perWorld(({ users }) => new Set<User>(users.counselors().filter((user) => !isNew(user))))

export const criticalValuesOf = perOwner((_: User): CriticalValues => ({ sugarLow: 3.9, sugarHigh: 16.7 }))
