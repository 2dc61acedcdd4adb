import {
  corporatePayId,
  orderStatus,
  orderType,
  type ShopOrder,
  type ShopOrderItem,
  type ShopOrderLine,
  type ShopOrderListLine,
} from './shopOrder'

const { unpaid, toShip, shipped, received, unpayable, closed, groupOpen } = orderStatus

/** The fields that an order has both in lists and on its own page. */
type AnyOrder = Pick<ShopOrder, keyof ShopOrder & keyof ShopOrderItem>

const orderActions = {
  pay: ({ PayStatus, Status, PayId }) =>
    PayStatus === 0 && Status !== unpayable && Status !== closed && PayId !== corporatePayId,
  /** To enter the details of a company's bank transfer. */
  corporateInfo: ({ PayId }) => PayId === corporatePayId,
  cancel: ({ PayStatus, Status }) => PayStatus === 0 && Status === unpaid,
  delete: ({ Status }) => Status === received || Status === closed,
  /** Where the parcel is. An order's own page shows that as soon as there is a waybill, whatever the state. */
  parcel: ({ Status }) => Status === shipped || Status === received,
  /** To find more members for a group buy. */
  group: ({ Status }) => Status === groupOpen,
} satisfies Record<string, (order: AnyOrder) => boolean>

/** Whether nobody has to do anything more: the order was received, sent back or closed. */
export const isOver = ({ Status }: AnyOrder): boolean => [received, unpayable, closed].some((state) => state === Status)

const lineActions = {
  comment: (line) => waitsForComment(line.status, line),
  takeDelivery: ({ status }) => status === shipped,
  /** To ask for the money back, for a return or for another piece. */
  afterSale: ({ status, IsReturn }, { PayStatus, OrderType }) =>
    IsReturn === 0
    && PayStatus === 1
    && OrderType !== orderType.points
    && OrderType !== orderType.membership
    && status >= toShip
    && status <= received,
  afterSaleDetail: ({ IsReturn }) => IsReturn === 1,
} satisfies Record<string, (line: ShopOrderLine, order: AnyOrder) => boolean>

const waitsForComment = (status: number, { IsComment }: Pick<ShopOrderListLine, 'IsComment'>): boolean =>
  status === received && IsComment !== 1

/** Whether an order can have this action in its present state: `orderOffers(order, 'pay')`. */
export const orderOffers = (order: AnyOrder, action: keyof typeof orderActions): boolean => orderActions[action](order)

/** Whether one product on the order's own page can have this action: `lineOffers(line, order, 'takeDelivery')`. */
export const lineOffers = (line: ShopOrderLine, order: AnyOrder, action: keyof typeof lineActions): boolean =>
  lineActions[action](line, order)

/** Whether a list shows the button for reviewing an order, because one of its products has no review yet. */
export const hasLineToComment = ({ OrderList }: ShopOrderItem): boolean =>
  OrderList.some((line) => waitsForComment(line.Status, line))
