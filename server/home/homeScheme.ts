import type { HomeDisplayScheme } from '@/api/home'
import { perOwner } from '../world/collections'
import type { User } from '../world/users'

/** What the counselor has chosen to see on the home tab. */
export const homeSchemeOf = perOwner((_: User) => ({ option: '0' as HomeDisplayScheme }))
