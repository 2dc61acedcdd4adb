import { type Ref, watch } from 'vue'
import { priceText, type Yuan } from '@/api/priceUtil'
import { useAction } from '@/mixin/useAction'
import { useScreen } from '@/platform/page'

/**
 * An order may become dearer just before it is made, or while it waits to be paid. Then the buyer reads the new amount before
 * they pay it. `known`: the amount that they have read before this screen.
 */
export function useNewAmount(due: Readonly<Ref<Yuan | undefined>>, known: Yuan | undefined) {
  const screen = useScreen()
  const isNew = (): boolean => !!Number(due.value) && known !== undefined && priceText(due.value) !== priceText(known)

  watch(due, () => {
    known ??= due.value
    if (isNew()) void tell()
  })
  const [tell, isTelling] = useAction(async () => {
    const endTurn = await screen.takeTurn()
    while (isNew()) {
      const amount = due.value
      await screen.showModal({
        title: '订单金额有变化',
        content: `订单原来的金额是${priceText(known)}，现在应付${priceText(amount)}。请确认后再支付。`,
        showCancel: false,
      })
      known = amount
    }
    endTurn()
  })

  return { isNew, isTelling }
}
