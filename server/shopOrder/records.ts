/*
 * Translates orders into the two shapes that the app reads, a list item and a full detail. Both
 * start from `headOf`, so status, payment and amount agree between them. Nothing here changes an
 * order; open group places and the parcel's step are worked out again at each call.
 */
import {
  exchangeItemCode,
  orderStatus,
  type ShopOrder,
  type ShopOrderDetail,
  type ShopOrderItem,
} from '@/api/shopOrder'
import { sizeOf } from '../product/groups'
import { yuan } from '../product/products'
import { timeText } from '../world/times'
import { worldOf } from '../world/users'
import type { Order, OrderedLine } from './order'
import { latestStep } from './parcels'

const { unpaid, toShip, shipped, received, unpayable, closed, groupOpen } = orderStatus

const statusNames: Readonly<Record<number, string>> = {
  [unpaid]: '等待付款',
  [toShip]: '等待发货',
  [shipped]: '等待收货',
  [received]: '交易成功',
  [unpayable]: '退款完成',
  [closed]: '交易关闭',
  [groupOpen]: '拼单中，等待成团',
}
const statusNameOf = ({ status }: Order): string => statusNames[status] ?? ''

/** How the shop writes what was paid. */
export const paidText = (yuan: number): string => yuan.toFixed(2)

/**
 * The first recorded payment, or the total while there is none: an order of 200 that was paid with
 * 190 gives 190.
 */
export const paidFor = ({ payments, total }: Order): number => payments[0] ?? total

const headOf = (order: Order) => ({
  OrderID: order.id,
  Status: order.status,
  StatusName: statusNameOf(order),
  PayStatus: order.isPaid ? 1 : 0,
  PayId: order.payId,
  OrderType: order.type,
  TotalCoin: paidText(paidFor(order)),
  DeliveryTime: order.deliveryDate,
})

/**
 * Places still open in the group: a size of 3 with 1 member gives 2. The lower bound of 0 holds
 * when a group has more members than its size.
 */
const missingIn = ({ group, buyer }: Order): number =>
  group ? Math.max(0, sizeOf(worldOf(buyer), group) - group.members.length) : 0

/** An order in a list, for the buyer and for their counselor. */
export function orderItem(order: Order): ShopOrderItem {
  // Undefined without a parcel, which leaves ExpressData empty. Otherwise state and text are
  // joined by `[$]` into one string.
  const step = latestStep(order)
  return {
    ...headOf(order),
    ExpressData: step ? `${step.state}[$]${step.context}` : '',
    OrderList: order.lines.map((line) => ({
      proId: line.productId,
      proName: line.title,
      proImg: line.image,
      currentCoin: paidText(line.price),
      proNum: line.count,
      Status: line.status,
      IsComment: line.isCommented ? 1 : 0,
      RemainNum: missingIn(order),
      GroupFoundId: order.group?.id ?? 0,
    })),
  }
}

/**
 * The status is the line's own and can differ from the order's: a refunded sample order keeps
 * lines that are still to be shipped.
 */
const lineRecord = (line: OrderedLine): ShopOrderDetail['orderList'][number] => ({
  ID: line.id,
  ProductID: line.productId,
  Title: line.title,
  Property: line.property,
  Num: line.count,
  GiftProductNum: '0',
  CurrentCoin: paidText(line.price),
  ProSmatwoImg: line.image,
  status: line.status,
  IsComment: line.isCommented ? 1 : 0,
  IsReturn: line.isReturned ? 1 : 0,
  ExtensionCode: line.isAddOn ? exchangeItemCode : 0,
})

export function orderDetail(order: Order): ShopOrderDetail {
  const { address, pickUp, parcel, group } = order
  const missing = missingIn(order)
  // Add-ons are summed apart because ProductTotalAmount adds them to `goods`: two at 9.9 bring
  // 19.8 more.
  const addOns = order.lines.reduce((sum, { isAddOn, price, count }) => sum + (isAddOn ? price * count : 0), 0)
  // DiscountAmount adds the gap between total and payment to the order's own discount: discount
  // 10, total 200 and paid 190 give 20. Before payment `paidFor` returns the total, so the gap is
  // 0.
  const head: ShopOrder = {
    ...headOf(order),
    PayName: order.payName,
    DeliverType: pickUp ? 1 : 0,
    CloseOrderTime: timeText(order.closeAt),
    CreateDate: timeText(order.createdAt),
    TransferNo: parcel?.number ?? '',
    logisCompany: parcel?.company ?? '',
    ReceiveName: address?.ReceiveName ?? '',
    Mobile: address?.Mobile ?? '',
    RegionFullName: address?.RegionFullName ?? '',
    OrderAddress: address?.Address ?? '',
    DeliveryScopeName: pickUp?.name ?? '',
    DeliveryScopeAddress: pickUp?.address ?? '',
    PostScript: order.note,
    IsPayAnother: order.isFriendPay ? 1 : 0,
    IsReturn: order.status === unpayable ? 1 : 0,
    CancelReason: order.cancelReason,
    ProductTotalAmount: yuan(order.goods + addOns),
    FreightCoin: order.freight,
    OrderDiscount: order.fullReduction,
    DiscountAmount: yuan(order.discount + order.total - paidFor(order)), // including what a campaign takes off
    IntegralDiscount: order.pointsYuan,
    TotalScore: order.scoreCost,
  }
  return {
    order: [head],
    orderList: order.lines.map(lineRecord),
    GroupFound: group
      ? [{ GroupFoundId: group.id, GroupActivityStatusName: missing ? `还差${missing}人成团` : '拼单成功' }]
      : [],
  }
}
