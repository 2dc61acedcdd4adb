import { type AfterSaleType, afterSaleType } from '@/api/shopReturn'
import { orderStatus } from '@/api/shopOrder'
import { yuan } from '../product/products'
import { movePoints } from '../shopPoints/data'
import { ordersOf } from '../shopOrder/data'
import type { Order, OrderedLine } from '../shopOrder/order'
import { paidFor } from '../shopOrder/records'
import { perOwner } from '../world/collections'
import type { User } from '../world/users'

/** What a buyer asks for after the sale. Money is yuan. */
export interface AfterSale {
  id: number
  order: Order
  line: OrderedLine
  type: AfterSaleType
  /** See `reasons`. */
  reason: number
  count: number
  refund: number
  note: string
  /** Addresses, joined by ",". */
  pictures: string
  state: 'asked' | 'accepted' | 'refused' | 'sentBack' | 'done'
  shopNote: string
  /** The parcel in which the buyer sends the goods back. */
  parcel?: { company: string; number: string }
}

export const reasons = [
  [1, '不想要了'],
  [2, '拍错/多拍'],
  [3, '商品与描述不符'],
  [4, '质量问题'],
  [5, '少件/漏发'],
  [6, '其他'],
] as const

/** The latest first. A sample order that was given back has its request from the beginning. */
export const afterSalesOf = perOwner((user: User, world): AfterSale[] =>
  ordersOf(user).flatMap((order) =>
    order.lines
      .filter(({ isReturned }) => isReturned)
      .map((line) => ({
        id: world.nextId(),
        order,
        line,
        type: afterSaleType.returnAndRefund,
        reason: 3,
        count: line.count,
        refund: order.total,
        note: '和图片上的颜色不一样',
        pictures: '',
        state: 'done' as const,
        shopNote: '已退款，请查收',
        parcel: { company: '中通快递', number: `ZT${line.id}` },
      })),
  ),
)

/**
 * What is paid back for `count` pieces: their share of what was paid. The freight comes back only while nothing has
 * been sent.
 */
export function refundFor(order: Order, line: OrderedLine, count: number): { amount: number; freight: number } {
  const goods = order.lines.reduce((sum, { price, count: pieces }) => sum + price * pieces, 0)
  const share = goods ? (line.price * count) / goods : 0
  const freight = line.status === orderStatus.toShip && order.lines.length === 1 ? order.freight : 0
  return { amount: yuan((paidFor(order) - order.freight) * share + freight), freight }
}

/** The shop agrees. A refund without a return is paid at once; everything else waits for the goods. */
export function accept(request: AfterSale): void {
  if (request.type === afterSaleType.refund) return finish(request)
  Object.assign(request, { state: 'accepted', shopNote: '请将商品寄回，并填写运单号' })
}

export function finish(request: AfterSale): void {
  const { order, type } = request
  Object.assign(request, {
    state: 'done',
    shopNote: type === afterSaleType.exchange ? '新商品已寄出' : '已退款，请查收',
  })
  if (type === afterSaleType.exchange || order.lines.some(({ isReturned }) => !isReturned)) return
  order.status = orderStatus.unpayable
  movePoints(order.buyer, '退货退回禾点', order.points)
}
