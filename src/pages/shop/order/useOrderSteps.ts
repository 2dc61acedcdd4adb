import type { ShopOrderDetail, ShopOrderLine } from '@/api/shopOrder'
import { lineOffers, orderOffers } from '@/api/shopOrderRules'
import { userInfo } from '@/api/userInfo'
import { events } from '@/common/events'
import { RequestFailure } from '@/common/failure'
import * as loading from '@/common/loading'
import { postShop } from '@/common/request'
import * as toast from '@/common/toast'
import { useAction } from '@/mixin/useAction'
import type { Loaded } from '@/mixin/useLoaded'
import { useRecordChanges } from '@/mixin/useRecordChanges'
import { useScreen } from '@/platform/page'

/** What cannot be taken back: it asks first, and what was done although its answer was lost is not sent again. */
export function useOrderSteps(orderId: string, detail: Loaded<ShopOrderDetail>) {
  const screen = useScreen()
  const tellLists = () => events.emit('OrderStateChange', {})
  const changes = useRecordChanges(tellLists)
  const ask = () => postShop(userInfo.orderDetail, { orderId })

  /** A refusal means that the order is no longer as it was shown. */
  async function carryOut(send: () => Promise<unknown>, isOpen: () => Promise<boolean>): Promise<void> {
    try {
      await changes.remove(send, isOpen)
    } catch (failure) {
      void detail.reload()
      throw failure
    }
  }

  const [cancelOrder, isCancelling] = useAction(async () => {
    if (!(await screen.showModal({ title: '提示', content: '取消通过后,您的订单无法发货', danger: true }))) return
    const isOpen = async () => orderOffers((await ask()).order[0], 'cancel')
    await loading.show(
      '取消',
      carryOut(() => postShop(userInfo.cancelOrder, { orderId }), isOpen),
    )
    await detail.reload()
    tellLists()
    toast.show('取消成功')
  })

  const [orderDelete, isDeleting] = useAction(async () => {
    if (!(await screen.showModal({ title: '提示', content: '确定要删除该订单吗?', danger: true }))) return
    await loading.show(
      '删除中',
      carryOut(() => postShop(userInfo.orderDelete, { orderId }), isThere),
    )
    events.emit('DeleteOrder', { orderId })
    toast.show('删除成功')
    screen.close()
  })

  /** The shop refuses to show an order that it does not have. */
  const isThere = () =>
    ask().then(
      () => true,
      (failure: unknown) => {
        if (failure instanceof RequestFailure && failure.kind === 'refused') return false
        throw failure
      },
    )

  const [orderTakeDelivery, isTaking] = useAction(async (line: ShopOrderLine) => {
    if (!(await screen.showModal({ title: '提示', content: '确认收货该订单吗?' }))) return
    const isOnItsWay = async () => {
      const { order, orderList } = await ask()
      return orderList.some((other) => other.ID === line.ID && lineOffers(other, order[0], 'takeDelivery'))
    }
    await carryOut(() => postShop(userInfo.orderTakeDelivery, { orderListId: line.ID }), isOnItsWay)
    tellLists()
    openComment(line)
  })

  const openComment = (line: ShopOrderLine) =>
    screen.open('/pages/shop/shop-comment/shop-add-comment', { orderID: orderId, productInfo: line })

  return {
    cancelOrder,
    orderDelete,
    orderTakeDelivery,
    openComment,
    isBusy: () => isCancelling.value || isDeleting.value || isTaking.value,
  }
}
