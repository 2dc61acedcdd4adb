/*
 * Posts a chosen variant to the cart and guards against adding it twice when an answer is lost.
 * Such a failure puts the variant into a set that lasts as long as the calling page's setup; the
 * next try for it reads the cart first, and posts again only if the line is missing or the user
 * asks for more.
 */
import { cartEndpoints } from '@/api/shopCart'
import { umaAppShopEvent } from '@/common/analytics/eventTables'
import { events } from '@/common/events'
import { mayBeDone } from '@/common/failure'
import * as loading from '@/common/loading'
import { postShop } from '@/common/request'
import * as toast from '@/common/toast'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen } from '@/platform/page'

interface Wanted {
  proId: number
  piece: { id: number; text: string }
  count: number
}

const keyOf = ({ proId, piece }: Wanted): string => `${proId} ${piece.id}`

/** Puts a variant into the cart. After a lost answer, the next try first asks whether still more of it is wanted. */
export function useCartAddition(reportID: string): (wanted: Wanted) => Promise<void> {
  const screen = useScreen()
  /** Variants that may be in the cart already. */
  const doubtful = new Set<string>()

  async function isContent(wanted: Wanted): Promise<boolean> {
    const { proId, piece, count } = wanted
    const cart = await loading.show('加载中', postShop(cartEndpoints.GetCartList))
    const line = cart.find(({ ProId, ProAttrId }) => ProId === proId && ProAttrId === piece.id)
    // Stands after the reading on purpose: if the cart cannot be read, the error leaves the doubt
    // in place for the next try.
    doubtful.delete(keyOf(wanted))
    if (!line) return false
    // The earlier addition did arrive, so the count elsewhere is outdated even if the user now
    // declines.
    events.emit('CartNumChange', {})
    const isMore = await screen.showModal({
      title: '刚才的商品可能已经加入',
      content: `购物车里现在有该商品${line.BuyNum}件，还要再加${count}件吗？`,
      confirmText: '再加一次',
      cancelText: '不用了',
    })
    return !isMore
  }

  return async function addToCart(wanted) {
    const { proId, piece, count: buyNum } = wanted
    if (doubtful.has(keyOf(wanted)) && (await isContent(wanted))) return
    try {
      await loading.show(
        '加入购物车',
        postShop(cartEndpoints.AddCart, { pid: proId, buyNum, proAttrId: piece.id, proAttr: piece.text, reportID }),
      )
    } catch (failure) {
      // Failures that rule out an addition leave no doubt, and the next try posts at once.
      if (mayBeDone(failure)) doubtful.add(keyOf(wanted))
      throw failure
    }
    events.emit('CartNumChange', {})
    toast.show('已加入购物车')
    trigger(umaAppShopEvent.event_shop_add_cart_success)
  }
}
