import { computed, shallowRef } from 'vue'
import { couponBenefit, hospitalOffer, membershipEndpoints, type PlusOpenActivity } from '@/api/membership'
import { getNew } from '@/common/request'
import { isLogin } from '@/common/storage'
import { useLoaded } from '@/mixin/useLoaded'

/** The offers, of which one is chosen, and the membership that the user has. */
export function useMembership() {
  const offers = useLoaded(() => getNew(membershipEndpoints.getOpenActivity))
  const canOpen = useLoaded(async () => !isLogin() || (await getNew(membershipEndpoints.canOpenActivity)))
  const membership = useLoaded(async () => (isLogin() ? getNew(membershipEndpoints.getUserPlusMembership) : null), {
    renewed: true,
  })

  const chosen = shallowRef<PlusOpenActivity>()
  /** The first one of all until the user has chosen. */
  const current = computed(() => {
    const all = offers.data ?? []
    return all.find((offer) => isSame(offer, chosen.value)) ?? all[0]
  })

  return {
    offers,
    ofHospitals: computed(() => offers.data?.filter(({ OpenWayId }) => OpenWayId === hospitalOffer) ?? []),
    ordinary: computed(() => offers.data?.filter(({ OpenWayId }) => OpenWayId !== hospitalOffer) ?? []),
    chosen,
    current,
    benefits: computed(() => current.value?.Benefits.filter(({ BenefitId }) => BenefitId !== couponBenefit) ?? []),
    coupons: computed(
      () => current.value?.Benefits.find(({ BenefitId }) => BenefitId === couponBenefit)?.RebateCoupons ?? [],
    ),
    canOpen,
    membership,
  }
}

const isSame = (one: PlusOpenActivity, other?: PlusOpenActivity): boolean =>
  one.ProductId === other?.ProductId && one.OpenWayId === other.OpenWayId
