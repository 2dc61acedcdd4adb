import type { PayCampaign } from '@/api/checkout'
import { perWorld } from '../world/collections'

/**
 * Days on which paying costs less, for the buyer (`pay`) or for a friend who pays (`friendPay`). `scenarios.ts` starts
 * them.
 */
export const campaignsOf = perWorld((): Record<'pay' | 'friendPay', PayCampaign | null> => ({
  pay: null,
  friendPay: null,
}))
