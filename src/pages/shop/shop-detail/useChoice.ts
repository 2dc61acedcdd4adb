import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { numberOf } from '@/api/answers'
import { growthValueEndpoints } from '@/api/growthValue'
import { productDetailEndpoints, type SkuValue } from '@/api/product'
import { allowedCount, choose, chooseAgain, pieceOf, priceOfMany, unitPrice, type Ware } from '@/api/productRules'
import { onEvent } from '@/common/events'
import { getShop } from '@/common/request'
import { isLogin } from '@/common/storage'
import * as toast from '@/common/toast'
import { useLoaded } from '@/mixin/useLoaded'

/**
 * A variant and a count of one ware, with what they cost this user: every price is of the variant that would be ordered now.
 */
export function useChoice(ware: () => Ware | undefined) {
  const chosen = shallowRef<readonly SkuValue[]>([])
  /** 0 until the ware is known, which has a least count. */
  const typedCount = ref<number | string>(0)

  const piece = computed(() => {
    const of = ware()
    return of && pieceOf(of, chosen.value)
  })
  /** The ware, if it is sold at its normal price: only then member levels and coupons count. */
  const ordinary = computed(() => {
    const of = ware()
    return of?.kind === 'normal' && !of.isInternal && piece.value?.price !== undefined ? of : undefined
  })

  const member = useLoaded(
    ({ proId, totalPrice }) => getShop(growthValueEndpoints.GetProductGradeDiscount, { proId, totalPrice }),
    {
      of: () =>
        ordinary.value && isLogin() ? { proId: ordinary.value.id, totalPrice: piece.value?.price ?? 0 } : undefined,
    },
  )
  const estimate = useLoaded((of) => getShop(productDetailEndpoints.GetEstimatedPrice, of), {
    of: () => ordinary.value && { proId: ordinary.value.id, sellAttrIds: piece.value?.valueIds ?? '' },
  })

  const count = computed(() => Number(typedCount.value))
  const price = computed(() => {
    const of = ware()
    return of && unitPrice(of, piece.value, count.value, member.data)
  })
  const manyPrice = computed(() => {
    const of = ware()
    return of && priceOfMany(of, piece.value, member.data)
  })
  /** What the shop expects the user to pay in the end; undefined without such an expectation. */
  const estimated = computed(() => {
    const yuan = numberOf(estimate.data?.EstimatedPrice)
    return yuan !== undefined && yuan >= 0 ? yuan : undefined
  })

  function pick(value: SkuValue): void {
    chosen.value = choose(chosen.value, value)
    const of = ware()
    if (of) typedCount.value = allowedCount(count.value, of, piece.value)
  }

  // A login or an order brings new facts about the same ware: what was chosen stays, or somebody would get another size.
  watch(
    ware,
    (next) => {
      if (!next) return
      chosen.value = chooseAgain(next.sku, chosen.value)
      typedCount.value = allowedCount(count.value, next, piece.value)
    },
    { immediate: true },
  )
  // What the user will really pay follows from their coupons and 禾点.
  onEvent(['COUPON_CHANGE', 'OrderCreateSuccessToPay'], () => void estimate.reload())
  watch(
    () => member.refusal,
    (refusal) => {
      if (refusal) toast.show(refusal)
    },
  )

  return reactive({
    ware: computed(ware),
    chosen,
    typedCount,
    count,
    piece,
    price,
    manyPrice,
    member,
    estimate,
    estimated,
    pick,
  })
}

export type Choice = ReturnType<typeof useChoice>
