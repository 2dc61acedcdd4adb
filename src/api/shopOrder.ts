import { codes, innerRowsOf, numbers, type Row, rowIfAny, rowOf, rowsOf, texts } from './answers'
import type { Yuan } from './priceUtil'

/** `Status` of an order. The lines of an order use the codes from `toShip` to `received`, too. */
export const orderStatus = {
  /** Can be paid until `CloseOrderTime`. */
  unpaid: 0,
  /** Paid, waiting for shipment. */
  toShip: 1,
  shipped: 2,
  received: 3,
  /** Cannot be paid. The server's `StatusName` says what state this is. */
  unpayable: 4,
  /** Cancelled, or not paid in time. */
  closed: 5,
  /** A group buy that waits for more members. */
  groupOpen: 6,
} as const

/** `PayId` of an order that is paid by a company's bank transfer. */
export const corporatePayId = 6

/** `OrderType`; every other one is an ordinary order. */
export const orderType = { points: 4, membership: 6 } as const

/** `ExtensionCode` of a line that is sold only together with another product. */
export const exchangeItemCode = 3

interface OrderHead {
  /** The order's number: shown, copied, and sent as `orderId` or `orderNumber`. */
  OrderID: string
  /** See `orderStatus`. */
  Status: number
  /** The server's own words for the state. */
  StatusName: string
  /** 0 unpaid, 1 paid. */
  PayStatus: number
  /** The way of payment, see `corporatePayId`. */
  PayId: number
  /** See `orderType`. */
  OrderType: number
  /** What was paid or is to be paid, freight included. */
  TotalCoin: Yuan
  /** When it is to be sent; empty, or a date of 1900, for at once. */
  DeliveryTime: string
}

/** An order as lists have it. */
export interface ShopOrderItem extends OrderHead {
  /** The latest news of the parcel: its state and a text, with "[$]" between them. Empty if there are none. */
  ExpressData: string
  OrderList: ShopOrderListLine[]
}

export interface ShopOrderListLine {
  proId: number
  proName: string
  proImg: string
  /** The price of one piece. */
  currentCoin: Yuan
  proNum: number
  Status: number
  /** 1 once it has been reviewed. */
  IsComment: number
  /** For a group buy: how many members are missing, and the group's id. */
  RemainNum: number
  GroupFoundId: number
}

/** An order as its own page has it. */
export interface ShopOrder extends OrderHead {
  /** The name of the way of payment. */
  PayName: string
  /** 0 by express, 1 picked up. */
  DeliverType: number
  /** When an unpaid order is closed. */
  CloseOrderTime: string
  CreateDate: string
  /** The waybill; empty until the order is sent. */
  TransferNo: string
  logisCompany: string
  /** Empty for an order without an address. */
  ReceiveName: string
  Mobile: string
  RegionFullName: string
  OrderAddress: string
  /** The pick-up point; empty for none. */
  DeliveryScopeName: string
  DeliveryScopeAddress: string
  /** The buyer's note. */
  PostScript: string
  /** 1: a friend pays or has paid. */
  IsPayAnother: number
  /** 1: the order was returned. */
  IsReturn: number
  CancelReason: string
  ProductTotalAmount: Yuan
  FreightCoin: Yuan
  /** The full reduction. */
  OrderDiscount: Yuan
  /** A further discount; no more of it is shown than the products cost. */
  DiscountAmount: Yuan
  /** What was paid in points, in yuan. */
  IntegralDiscount: Yuan
  /** The points that a points order cost. */
  TotalScore: number
}

export interface ShopOrderLine {
  /** The id of the line, sent as `orderListId` or `orderlistId`. */
  ID: number
  ProductID: number
  Title: string
  /** The chosen variant. */
  Property: string
  Num: number
  /** How many boxes are given with the product; "0" for none. */
  GiftProductNum: string
  /** The price of one piece. */
  CurrentCoin: Yuan
  ProSmatwoImg: string
  /** See `orderStatus`. */
  status: number
  /** 1 once it has been reviewed. */
  IsComment: number
  /** 1: an after-sale request exists. */
  IsReturn: number
  /** See `exchangeItemCode`. */
  ExtensionCode: number
}

/** The group to which a group order belongs. */
interface OrderGroup {
  GroupFoundId: number
  GroupActivityStatusName: string
}

export interface ShopOrderDetail {
  order: [ShopOrder]
  orderList: ShopOrderLine[]
  /** The first one counts; empty for an order without a group. */
  GroupFound: OrderGroup[]
}

/** The state of a parcel, and what happened to it on the way. */
export interface ExpressTrace {
  /** "1" under way, "2" being delivered, "3" received, "4" delivery failed. */
  state: string
  /** The waybill; empty while nothing is known of it. */
  nu: string
  logisCompany: string
  /** In the server's order. */
  data: { context: string; ftime: string }[]
}

const readHead = (row: Row): OrderHead => ({
  ...texts(row, 'OrderID', 'StatusName', 'TotalCoin', 'DeliveryTime'),
  ...codes(row, 'Status', 'PayStatus', 'PayId', 'OrderType'),
})

const readListLine = (row: Row): ShopOrderListLine => ({
  ...texts(row, 'proName', 'proImg', 'currentCoin'),
  ...numbers(row, 'proId', 'proNum', 'RemainNum', 'GroupFoundId'),
  ...codes(row, 'Status', 'IsComment'),
})

/** One page of orders. */
export const readOrders = (answer: unknown): ShopOrderItem[] =>
  rowsOf(answer).map((row) => ({
    ...readHead(row),
    ...texts(row, 'ExpressData'),
    OrderList: innerRowsOf(row.OrderList).map(readListLine),
  }))

const readLine = (row: Row): ShopOrderLine => ({
  ...texts(row, 'Title', 'Property', 'CurrentCoin', 'ProSmatwoImg'),
  ...numbers(row, 'ID', 'ProductID', 'Num'),
  ...codes(row, 'status', 'IsComment', 'IsReturn', 'ExtensionCode'),
  GiftProductNum: texts(row, 'GiftProductNum').GiftProductNum || '0',
})

export function readOrderDetail(answer: unknown): ShopOrderDetail {
  const { order, orderList, GroupFound } = rowOf(answer)
  const head = rowOf(innerRowsOf(order)[0])
  const detail: ShopOrder = {
    ...readHead(head),
    ...texts(head, 'PayName', 'CloseOrderTime', 'CreateDate', 'TransferNo', 'logisCompany'),
    ...texts(head, 'ReceiveName', 'Mobile', 'RegionFullName', 'OrderAddress'),
    ...texts(head, 'DeliveryScopeName', 'DeliveryScopeAddress', 'PostScript', 'CancelReason'),
    ...texts(head, 'ProductTotalAmount', 'FreightCoin', 'OrderDiscount', 'DiscountAmount', 'IntegralDiscount'),
    ...codes(head, 'DeliverType', 'IsPayAnother', 'IsReturn'),
    ...numbers(head, 'TotalScore'),
  }
  return {
    order: [detail],
    orderList: innerRowsOf(orderList).map(readLine),
    GroupFound: innerRowsOf(GroupFound).map((group) => ({
      ...numbers(group, 'GroupFoundId'),
      ...texts(group, 'GroupActivityStatusName'),
    })),
  }
}

/** The answer may be empty while there is no parcel. */
export function readTrace(answer: unknown): ExpressTrace {
  const row = rowIfAny(answer)
  return {
    ...texts(row, 'state', 'nu', 'logisCompany'),
    data: innerRowsOf(row.data).map((step) => texts(step, 'context', 'ftime')),
  }
}

declare module '@/common/events' {
  interface AppEvents {
    /** An order was made, cancelled, received or reviewed. */
    OrderStateChange: NoPayload
    DeleteOrder: { orderId: string }
    /** A payment was recorded. */
    PaySuccess: NoPayload
  }
}
