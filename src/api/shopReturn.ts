import { endpoint } from '@/common/endpoint'
import { addressOf, codes, innerRowsOf, numberOf, numbers, type Row, rowOf, rowsOf, texts } from './answers'
import { amountOf, type Yuan } from './priceUtil'

/** What a buyer can ask for: the codes of `orderReturnType` and `OrderReturnType`. */
export const afterSaleType = {
  /** The money alone. */
  refund: 0,
  returnAndRefund: 1,
  exchange: 2,
} as const
export type AfterSaleType = (typeof afterSaleType)[keyof typeof afterSaleType]

export const afterSaleStatus = {
  /** The shop has not looked at it yet. */
  asked: 0,
  accepted: 1,
  refused: 2,
} as const

/** A request as the list of all requests has it. */
export interface AfterSaleOrder {
  OrderID: string
  /** The state of the request, in the server's words. */
  StatusName: string
  proId: number
  OrderListId: number
  TotalCoin: Yuan
  OrderList: { proImg: string; proName: string; proAttr: string; proNum: number }[]
}

export interface AfterSaleRecord {
  /** The id of the request, with which the waybill is saved. */
  ID: number
  StatusName: string
  OrderID: string
  ProductID: number
  OrderlistId: number
  ProductName: string
  Property: string
  ProMidImg: string
  Num: number
  CurrentCoin: Yuan
  /** Points that are given back. */
  CurrentScore: number
  /** See `afterSaleType`. */
  OrderReturnType: number
  /** The kind and the reason, in the server's words. */
  ORTypeName: string
  ReturnTypeName: string
  /** See `afterSaleStatus`. */
  Status: number
  /** 4: the goods may be sent back. These are not the codes of an order. */
  OrderStatus: number
  AdminNote: string
  /** Company and waybill of the parcel with which the goods come back; empty until they are known. */
  ExpressCompanyName: string
  TransferNo: string
  /** Where the goods are sent. */
  Payee: string
  PayeePhone: string
  PayeeAdress: string
}

/**
 * Finds the request for one line of an order. `requests` are all those for a product: an order may have a line for each of
 * its variants. If the line is not known, the first request counts.
 */
export const requestFor = (requests: readonly AfterSaleRecord[], orderlistId?: number): AfterSaleRecord | undefined =>
  requests.find(({ OrderlistId }) => !orderlistId || !OrderlistId || OrderlistId === orderlistId)

/** The buyer's next step for goods that go back: send them, or follow their parcel. */
export function returnStepOf(request: AfterSaleRecord): 'send' | 'follow' | undefined {
  const { OrderReturnType, OrderStatus, Status, ExpressCompanyName, TransferNo } = request
  const mayBeSent =
    (OrderReturnType === afterSaleType.returnAndRefund || OrderReturnType === afterSaleType.exchange)
    && OrderStatus === 4
    && Status !== afterSaleStatus.asked
  if (!mayBeSent) return undefined
  return ExpressCompanyName || TransferNo ? 'follow' : 'send'
}

/** A line of an order that the buyer wants to return or exchange, with earlier requests for this line. */
interface ReturnLineDetail {
  OrderDetails: ReturnedLine[]
  OrdersReturn: EarlierRequest[]
}

interface ReturnedLine {
  ID: number
  ProductID: number
  Title: string
  Property: string
  ProSmaImg: string
  CurrentCoin: Yuan
  /** Points that were paid. */
  CurrentScore: number
  Num: number
  /** The fewest pieces that a request can be for. */
  QuotaDown: number
  /** See `orderStatus`. */
  Status: number
}

interface EarlierRequest {
  OrderReturnType: number
  /** Code of the reason, a `Dictionary_type` of `GetReturnReason`. */
  ReturnType: number
  Num: number
  UserNote: string
  /** Addresses of the pictures, joined by ",". */
  UserPic: string
}

/** The most that is paid back, freight included, and the freight in it. */
interface RefundQuote {
  RefundAccount: Yuan
  RefundFreight: Yuan
}

export interface NewAfterSale {
  orderlistId: number
  /** Code of the reason, a `Dictionary_type` of `GetReturnReason`. */
  returnTypeVisible: number
  numVisible: number
  userNote: string
  orderReturnType: AfterSaleType
  returnPic: string
  /** Yuan, without "¥". */
  refundAmount: string
}

/** One page of requests. */
export const readAfterSaleOrders = (answer: unknown): AfterSaleOrder[] =>
  rowsOf(answer).map((row) => ({
    ...texts(row, 'OrderID', 'StatusName', 'TotalCoin'),
    ...numbers(row, 'proId', 'OrderListId'),
    OrderList: innerRowsOf(row.OrderList).map((line) => ({
      ...texts(line, 'proImg', 'proName', 'proAttr'),
      ...numbers(line, 'proNum'),
    })),
  }))

/** The first record counts. */
export const readAfterSales = (answer: unknown): AfterSaleRecord[] =>
  rowsOf(answer).map((row) => ({
    ...texts(row, 'StatusName', 'OrderID', 'ProductName', 'Property', 'ProMidImg', 'CurrentCoin'),
    ...texts(row, 'ORTypeName', 'ReturnTypeName', 'AdminNote', 'ExpressCompanyName', 'TransferNo'),
    ...texts(row, 'Payee', 'PayeePhone', 'PayeeAdress'),
    ...numbers(row, 'ID', 'ProductID', 'OrderlistId', 'Num', 'CurrentScore'),
    ...codes(row, 'OrderReturnType', 'Status', 'OrderStatus'),
  }))

const readReturnedLine = (row: Row): ReturnedLine => ({
  ...texts(row, 'Title', 'Property', 'ProSmaImg', 'CurrentCoin'),
  ...numbers(row, 'ID', 'ProductID', 'CurrentScore', 'Num'),
  ...codes(row, 'Status'),
  QuotaDown: numberOf(row.QuotaDown) || 1,
})

const readEarlierRequest = (row: Row): EarlierRequest => ({
  ...texts(row, 'UserNote', 'UserPic'),
  ...numbers(row, 'Num'),
  ...codes(row, 'OrderReturnType', 'ReturnType'),
})

/** Requests for the money back, for a return or for an exchange. */
export const orderReturnedEndpoints = {
  GetReturnReason: endpoint.postShop<void, { Dictionary_name: string; Dictionary_type: number }[]>(
    '/APIOrderReturned/GetReturnReason',
    (answer) => rowsOf(answer).map((row) => ({ ...texts(row, 'Dictionary_name'), ...codes(row, 'Dictionary_type') })),
  ),
  /** The first record counts. */
  GetOrderListDetails: endpoint.postShop<{ orderlistId: number }, ReturnLineDetail[]>(
    '/APIOrderReturned/GetOrderListDetails',
    (answer) =>
      rowsOf(answer).map(({ OrderDetails, OrdersReturn }) => ({
        OrderDetails: innerRowsOf(OrderDetails).map(readReturnedLine),
        OrdersReturn: innerRowsOf(OrdersReturn).map(readEarlierRequest),
      })),
  ),
  GetRefundCoinV2: endpoint.postShop<{ orderListId: number; returnNum: number }, RefundQuote>(
    '/V2/APIOrderReturned/GetRefundCoin',
    (answer) => ({
      RefundAccount: amountOf(rowOf(answer).RefundAccount),
      ...texts(rowOf(answer), 'RefundFreight'),
    }),
  ),
  AddReturned: endpoint.postShop<NewAfterSale>('/APIOrderReturned/AddReturned'),
  /** Takes a list with one data URL; its answer is the picture's address after a ",". */
  AddReturnedPic: endpoint.postShop<{ picCode: string[] }, string>('/APIHome/AddReturnedPic', addressOf),
}

/** The parcel with which goods come back. */
export const returnExpressEndpoints = {
  OrdersReturned: endpoint.postShop<{ orderID: string; proId: number }, AfterSaleRecord[]>(
    '/APIOrderReturned/OrdersReturned',
    readAfterSales,
  ),
  GetlogisCompanyList: endpoint.getShop<{ page: number; pageSize: number }, { Name: string }[]>(
    '/APIOrderReturned/GetlogisCompanyList',
    (answer) => rowsOf(answer).map((row) => texts(row, 'Name')),
  ),
  ORSendGoods: endpoint.postShop<{ ordRetdId: number; transferNo: string; expressCompanyName: string }>(
    '/APIOrderReturned/ORSendGoods',
  ),
}

declare module '@/common/events' {
  interface AppEvents {
    /** An after-sale request was filed. */
    ReturnSuccess: NoPayload
  }
}
