/*
 * Handles after-sale requests from the form to the returned parcel. `AddReturned` checks a wish
 * and puts a request at the head of the user's list, where the list, the detail and the shipping
 * answer find it. A request starts as asked; once it is accepted, `ORSendGoods` moves it to
 * sentBack. Lines are looked up in the asking user's own orders only.
 */
import { orderStatus } from '@/api/shopOrder'
import { type AfterSaleRecord, orderReturnedEndpoints, returnExpressEndpoints } from '@/api/shopReturn'
import { userInfo } from '@/api/userInfo'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { refusalCode, refuse } from '../core/refuse'
import { ordersOf } from '../shopOrder/data'
import { paidText } from '../shopOrder/records'
import type { User } from '../world/users'
import { type AfterSale, afterSalesOf, reasons, refundFor } from './data'

/** How many after-sale requests a page has: the app names no size. */
const pageSize = 10

const stateNames: Readonly<Record<AfterSale['state'], string>> = {
  asked: '等待商家处理',
  accepted: '商家已同意，请寄回商品',
  refused: '商家拒绝申请',
  sentBack: '等待商家收货',
  done: '退款完成',
}
/**
 * Indexed by the request's type: 0 is a refund alone, 1 a return with refund, 2 an exchange.
 */
const typeNames = ['仅退款', '退货退款', '换货']

/** Refunds, returns and exchanges. */
export default function shopReturn({ shop, world }: LocalServers) {
  // Finds the order and its line by the line's id alone. The id is converted because the strict
  // comparison would miss one sent as text.
  function lineOf(user: User, lineId: number) {
    const order = ordersOf(user).find(({ lines }) => lines.some(({ id }) => id === Number(lineId)))
    const line = order?.lines.find(({ id }) => id === Number(lineId))
    return order && line ? { order, line } : refuse(1001, '订单商品不存在')
  }
  // Finds the newest request for a line, because new ones are put at the front. It compares
  // without converting, so callers pass the `line.id` that `lineOf` found.
  const latestFor = (user: User, lineId: number) => afterSalesOf(user).find(({ line }) => line.id === lineId)

  shop.on(orderReturnedEndpoints.GetReturnReason, () =>
    reasons.map(([Dictionary_type, Dictionary_name]) => ({ Dictionary_type, Dictionary_name })),
  )
  shop.on(orderReturnedEndpoints.GetOrderListDetails, ({ orderlistId }, user) => {
    const { line } = lineOf(user, orderlistId)
    // An earlier request goes along in OrdersReturn, in whatever state it is; without one that
    // list is empty.
    const earlier = latestFor(user, line.id)
    return [
      {
        OrderDetails: [
          {
            ID: line.id,
            ProductID: line.productId,
            Title: line.title,
            Property: line.property,
            ProSmaImg: line.image,
            CurrentCoin: paidText(line.price),
            CurrentScore: 0,
            Num: line.count,
            QuotaDown: 1,
            Status: line.status,
          },
        ],
        OrdersReturn: earlier
          ? [
              {
                OrderReturnType: earlier.type,
                ReturnType: earlier.reason,
                Num: earlier.count,
                UserNote: earlier.note,
                UserPic: earlier.pictures,
              },
            ]
          : [],
      },
    ]
  })
  shop.on(orderReturnedEndpoints.GetRefundCoinV2, ({ orderListId, returnNum }, user) => {
    const { order, line } = lineOf(user, orderListId)
    // Written as a negated range so that a missing or non-numeric count is refused too. A line of
    // 3 pieces accepts 1 to 3.
    if (!(returnNum >= 1 && returnNum <= line.count)) refuse(refusalCode.refused, '退款数量不正确')
    const { amount, freight } = refundFor(order, line, returnNum)
    return { RefundAccount: amount, RefundFreight: freight }
  })

  shop.on(orderReturnedEndpoints.AddReturned, (wish, user) => {
    const { order, line } = lineOf(user, wish.orderlistId)
    const { status } = line
    const earlier = latestFor(user, line.id)
    // Compares status codes by size, so it depends on the codes between `toShip` and `received`
    // staying in sequence. The line's status counts here, not the order's.
    if (!order.isPaid || status < orderStatus.toShip || status > orderStatus.received)
      refuse(refusalCode.refused, '该商品不能申请售后')
    // Only a refused request makes room for another; a finished one blocks the line as well.
    if (earlier && earlier.state !== 'refused') refuse(refusalCode.refused, '该商品已申请售后')
    const type = ([0, 1, 2] as const).find((code) => code === Number(wish.orderReturnType))
    // Type 0 is falsy, so a line that is not shipped passes with a refund alone, while 1 and 2 are
    // refused. An unknown type is refused with the same text.
    if (type === undefined || (type && status === orderStatus.toShip))
      refuse(refusalCode.refused, '未发货的商品只能申请退款')
    const refund = Number(wish.refundAmount)
    // The limit is what `refundFor` gives for the wished count. Text that is no number becomes
    // NaN, fails both comparisons and is refused.
    if (!(refund >= 0 && refund <= refundFor(order, line, wish.numVisible).amount))
      refuse(refusalCode.refused, '退款金额不正确')
    // The first change comes after every check, so a refused wish leaves line and list as they
    // were.
    line.isReturned = true
    afterSalesOf(user).unshift({
      id: world.nextId(),
      order,
      line,
      type,
      refund,
      reason: Number(wish.returnTypeVisible),
      count: wish.numVisible,
      note: wish.userNote,
      pictures: wish.returnPic,
      state: 'asked',
      shopNote: '',
    })
  })

  // A request concerns one line, so each OrderList has a single entry, with the requested count
  // instead of the ordered one.
  shop.on(userInfo.orderRefundList, ({ page }, user) =>
    pageOf(afterSalesOf(user), page, pageSize).map(({ order, line, state, refund, count }) => ({
      OrderID: order.id,
      StatusName: stateNames[state],
      proId: line.productId,
      OrderListId: line.id,
      TotalCoin: paidText(refund),
      OrderList: [{ proImg: line.image, proName: line.title, proAttr: line.property, proNum: count }],
    })),
  )
  // `orderReturnedDetail` of `userInfo.ts` has the same path, so it gets this answer, too.
  shop.on(returnExpressEndpoints.OrdersReturned, ({ orderID, proId }, user) =>
    afterSalesOf(user)
      .filter(({ order, line }) => order.id === orderID && line.productId === Number(proId))
      .map(recordOf),
  )

  shop.onGet(returnExpressEndpoints.GetlogisCompanyList, () =>
    ['顺丰速运', '中通快递', '圆通速递', '申通快递', '韵达快递', '邮政EMS', '京东物流'].map((Name) => ({ Name })),
  )
  shop.on(returnExpressEndpoints.ORSendGoods, ({ ordRetdId, transferNo, expressCompanyName }, user) => {
    const request = afterSalesOf(user).find(({ id }) => id === Number(ordRetdId))
    // An unknown id gives undefined here and is refused like a request in the wrong state.
    if (request?.state !== 'accepted') refuse(refusalCode.refused, '该申请现在不能填写运单号')
    // The parcel stays on the request, and `recordOf` uses it to tell a finished return from a
    // refund without goods.
    Object.assign(request, { state: 'sentBack', parcel: { company: expressCompanyName, number: transferNo } })
  })
}

function recordOf({
  id,
  order,
  line,
  type,
  reason,
  count,
  refund,
  state,
  shopNote,
  parcel,
}: AfterSale): AfterSaleRecord {
  // Status is 0 while asked, 2 when refused and 1 from acceptance on. OrderStatus is 4 from
  // acceptance on, but a done request keeps it only with a parcel: a finished refund without one
  // shows 0.
  return {
    ID: id,
    StatusName: stateNames[state],
    OrderID: order.id,
    ProductID: line.productId,
    OrderlistId: line.id,
    ProductName: line.title,
    Property: line.property,
    ProMidImg: line.image,
    Num: count,
    CurrentCoin: paidText(refund),
    CurrentScore: 0,
    OrderReturnType: type,
    ORTypeName: typeNames[type] ?? '',
    ReturnTypeName: reasons.find(([code]) => code === reason)?.[1] ?? '',
    Status: state === 'asked' ? 0 : state === 'refused' ? 2 : 1,
    OrderStatus: state === 'accepted' || state === 'sentBack' || (state === 'done' && parcel) ? 4 : 0,
    AdminNote: shopNote,
    ExpressCompanyName: parcel?.company ?? '',
    TransferNo: parcel?.number ?? '',
    Payee: '沃岚商城售后部',
    PayeePhone: '020-00000000',
    PayeeAdress: '广东省广州市黄埔区科学大道 88 号 2 号仓',
  }
}
