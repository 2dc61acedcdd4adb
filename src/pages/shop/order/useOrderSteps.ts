import { orderStatus, type ShopOrderDetail, type ShopOrderLine } from '@/api/shopOrder'
import { userInfo } from '@/api/userInfo'
import { events } from '@/common/events'
import { RequestFailure } from '@/common/failure'
import * as loading from '@/common/loading'
import { makeSure } from '@/common/makeSure'
import { postShop } from '@/common/request'
import * as toast from '@/common/toast'
import { ordersInDoubt } from '@/components/pages/shop/paymentDoubt'
import { useAction } from '@/mixin/useAction'
import type { Loaded } from '@/mixin/useLoaded'
import { useRecordChanges } from '@/mixin/useRecordChanges'
import { useScreen } from '@/platform/page'

/**
 * What a buyer can do with their order. They are asked first where it cannot be taken back. If an answer is lost,
 * nothing is done twice.
 */
export function useOrderSteps(orderId: string, detail: Loaded<ShopOrderDetail>) {
  const screen = useScreen()
  const tellLists = () => events.emit('OrderStateChange', {})
  const changes = useRecordChanges(tellLists)
  const ask = () => postShop(userInfo.orderDetail, { orderId })

  /** If the answer is lost, the shop is asked at once whether it was done. */
  async function carryOut(send: () => Promise<unknown>, isDone: () => Promise<boolean>): Promise<void> {
    try {
      await makeSure(() => changes.remove(send, async () => !(await isDone())), isDone)
    } catch (failure) {
      void detail.reload() // the shop may have refused because the order has changed
      throw failure
    }
  }

  const [cancelOrder, isCancelling] = useAction(async () => {
    const isPerhapsPaid = ordersInDoubt().includes(orderId)
    const warning = isPerhapsPaid ? '上一次支付还没有结果。如果您已经付款，请不要取消订单。\n' : ''
    const content = `${warning}取消通过后,您的订单无法发货`
    if (!(await screen.showModal({ title: '提示', content, danger: true }))) return
    const isClosed = async () => (await ask()).order[0].Status === orderStatus.closed
    await loading.show(
      '取消',
      carryOut(() => postShop(userInfo.cancelOrder, { orderId }), isClosed),
    )
    await detail.reload()
    tellLists()
    toast.show('取消成功')
  })

  const [orderDelete, isDeleting] = useAction(async () => {
    // A request for a refund, a return or an exchange can be opened only from its order.
    const hasRequest = detail.data?.orderList.some(({ IsReturn }) => IsReturn === 1)
    const warning = hasRequest ? '该订单有售后申请，删除后将无法查看和跟进。\n' : ''
    if (!(await screen.showModal({ title: '提示', content: `${warning}确定要删除该订单吗?`, danger: true }))) return
    await loading.show(
      '删除中',
      carryOut(() => postShop(userInfo.orderDelete, { orderId }), isGone),
    )
    events.emit('DeleteOrder', { orderId })
    toast.show('删除成功')
    screen.close()
  })

  /** The shop refuses to show an order that it does not have. */
  const isGone = () =>
    ask().then(
      () => false,
      (failure: unknown) => {
        if (failure instanceof RequestFailure && failure.kind === 'refused') return true
        throw failure
      },
    )

  const [orderTakeDelivery, isTaking] = useAction(async (line: ShopOrderLine) => {
    if (!(await screen.showModal({ title: '提示', content: '确认收货该订单吗?' }))) return
    const isReceived = async () =>
      (await ask()).orderList.some(({ ID, status }) => ID === line.ID && status === orderStatus.received)
    await carryOut(() => postShop(userInfo.orderTakeDelivery, { orderListId: line.ID }), isReceived)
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
