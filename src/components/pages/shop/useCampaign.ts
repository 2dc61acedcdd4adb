import { readonly, ref, watch } from 'vue'
import { campaignRatio, type PayCampaign } from '@/api/checkout'
import { useLoaded } from '@/mixin/useLoaded'
import { useTicks } from '@/mixin/useTicks'

/**
 * The part of the price that is paid while a campaign runs, such as 0.9; null without one. It may begin and end while
 * the user looks on.
 */
export function useCampaign(load: () => Promise<PayCampaign | null>) {
  const campaign = useLoaded(load, { renewed: true })
  const ratio = ref<number | null>(null)
  function judge(): void {
    ratio.value = campaignRatio(campaign.data ?? null)
  }

  watch(() => campaign.data, judge)
  useTicks(judge, 1_000)
  return readonly(ratio)
}
