import type { PayCampaign } from '@/api/checkout'
import { perWorld } from '../world/collections'

/** Days on which orders, or those that a friend pays, cost less; `scenarios.ts` begins them. */
export const campaignsOf = perWorld((): Record<'pay' | 'friendPay', PayCampaign | null> => ({
  pay: null,
  friendPay: null,
}))
