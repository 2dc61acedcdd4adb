import type { AdvertDialog, OrderExpressTip } from '@/api/home'
import { perWorld } from '../world/collections'

/** What the servers want a user to see when he opens the app; `scenarios.ts` fills it. */
export const startNewsOf = perWorld(() => ({
  advert: null as AdvertDialog | null,
  agreement: null as { id: number; content: string } | null,
  agreedBy: new Set<string>(),
  express: [] as OrderExpressTip[],
  isSaleOnHomeTab: false,
  endingCoupons: 0,
}))
