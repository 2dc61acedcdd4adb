import type { HomeDisplayScheme } from '@/api/home'
import { perOwner } from '../world/collections'
import type { User } from '../world/users'

/** What a counselor's home tab is about, as he has chosen. */
export const homeSchemeOf = perOwner((_: User) => ({ option: '0' as HomeDisplayScheme }))
