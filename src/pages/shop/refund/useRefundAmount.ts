import { computed, ref, watch } from 'vue'
import { formatPrice } from '@/api/priceUtil'
import { orderReturnedEndpoints } from '@/api/shopReturn'
import { RequestFailure } from '@/common/failure'
import * as loading from '@/common/loading'
import { postShop } from '@/common/request'
import * as toast from '@/common/toast'
import { useLoaded } from '@/mixin/useLoaded'

/**
 * The money that a buyer asks back. The shop says what is the most for so many pieces, and only its newest answer counts;
 * `asked` is undefined while the count cannot be asked for.
 */
export function useRefundAmount(asked: () => { orderListId: number; returnNum: number } | undefined) {
  const quote = useLoaded((question) => postShop(orderReturnedEndpoints.GetRefundCoinV2, question), { of: asked })
  const amount = ref('')
  const limits = computed(() => ({ least: 0, most: Number(formatPrice(quote.data?.RefundAccount)) }))

  watch(
    () => quote.data,
    (offer) => (amount.value = offer ? String(offer.RefundAccount) : ''),
  )

  /** If the field has no amount, or more than can be asked for, it gets the highest amount. */
  function settleAmount(): void {
    const most = quote.data?.RefundAccount
    if (most === undefined || amount.value === String(most)) return
    const typed = amount.value.trim() ? Number(amount.value) : NaN
    if (typed > Number(most)) toast.show('不能超过退还最大金额')
    if (!(typed < 0)) amount.value = formatPrice(typed <= Number(most) ? typed : most)
  }

  /** Ends once the amount belongs to the present count. */
  async function untilKnown(): Promise<void> {
    if (!asked() || quote.status === 'ready') return
    await loading.show('加载中..', quote.reload())
    if (!quote.data) throw new RequestFailure('unsent', 'The refund is not known', { text: quote.refusal })
  }

  return { quote, amount, limits, settleAmount, untilKnown }
}
