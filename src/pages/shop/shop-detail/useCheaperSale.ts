/*
 * Follows each new price estimate, asks the shop for a flash sale of the same variant and, if that
 * costs less, offers to go there. The choice can change while the shop answers, so it is compared
 * again afterwards.
 */
import { watch } from 'vue'
import { numberOf } from '@/api/answers'
import { productDetailEndpoints } from '@/api/product'
import { getShop } from '@/common/request'
import { saleQuery } from '@/components/pages/shop/rushList'
import { useScreen } from '@/platform/page'
import type { Choice } from './useChoice'

/** Tells the user, once for each flash sale, that they would pay less there than the shop expects them to pay here. */
export function useCheaperSale(choice: Choice): void {
  const screen = useScreen()
  const told = new Set<number>()

  async function look(proId: number, sellAttrIds: string): Promise<void> {
    const about = { proId, sellAttrIds }
    const { isRushIng, promotionId, Cash } = await getShop(productDetailEndpoints.IsPromotion, about, { quiet: true })
    const isSame = choice.ware?.id === proId && choice.piece?.valueIds === sellAttrIds
    if (!isSame || isRushIng !== 1 || !promotionId || told.has(promotionId)) return
    // With an estimate of 23.55, a sale at 9.9 is offered; one at 23.55 is not.
    if (choice.estimated === undefined || (numberOf(Cash) ?? 0) >= choice.estimated) return
    // Noted before waiting for the turn, so another estimate arriving meanwhile cannot queue the
    // same question twice.
    told.add(promotionId)

    const endTurn = await screen.takeTurn()
    const isWanted = await screen.showModal({
      title: '秒杀更优惠',
      content: '该商品正在进行秒杀活动,是否前去秒杀?',
      confirmText: '去秒杀',
    })
    endTurn()
    if (isWanted) screen.redirect('/pages/shop/shop-detail/shop-detail', saleQuery(promotionId))
  }

  watch(
    () => choice.estimate.data,
    (estimate) => {
      const { ware, piece } = choice
      if (estimate && ware && piece) look(ware.id, piece.valueIds).catch((error) => console.log('flash sale', error))
    },
  )
}
