import { endpoint } from '@/common/endpoint'
import type { BbsuserId } from '@/common/ids'
import { isRow, numbers, rowOf, rowsOf, texts } from './answers'
import { readAddress, readAddresses, type SavedAddress, type ShopAddress } from './shopAddress'
import {
  type CouponRecord,
  type CouponRecordDetail,
  type CouponTab,
  readCouponRecordDetail,
  readCouponRecords,
} from './shopCoupon'
import {
  type ExpressTrace,
  readOrderDetail,
  readOrders,
  readTrace,
  type ShopOrderDetail,
  type ShopOrderItem,
} from './shopOrder'
import {
  type IntegralActivity,
  type IntegralRecordItem,
  readExpiry,
  readPointsLog,
  readPointsWays,
  readScore,
  type UserScoreExpire,
} from './shopPoints'
import { type AfterSaleOrder, type AfterSaleRecord, readAfterSaleOrders, readAfterSales } from './shopReturn'

/** The shop's own record of the user. */
interface ShopMember {
  Username: string
  Name: string
}

/** Tells the customer service who is asking; empty while the shop has not sent the member's record. */
export const askerText = (member: ShopMember | null | undefined): string =>
  member ? `[${member.Username}]${member.Name}` : ''

type OfOrder = { orderId: string }
type OfCoupon = { couponRecordId: number }

/** What the shop keeps of its user: member record, addresses, coupons, orders, points. */
export const userInfo = {
  /** The first record counts. */
  memberInfo: endpoint.postShop<void, ShopMember[]>('/APIMember/GetMemberInfo', (answer) =>
    rowsOf(answer).map((row) => texts(row, 'Username', 'Name')),
  ),

  addressList: endpoint.postShop<void, ShopAddress[]>('/APIAddress/LoadAddress', readAddresses),
  addressDetail: endpoint.postShop<{ addressId: number }, ShopAddress>('/APIAddress/ViewAddress', (answer) =>
    readAddress(rowOf(answer)),
  ),
  /** Saves a new address or an existing one. */
  addressCreate: endpoint.postShop<SavedAddress, Pick<ShopAddress, 'ID'>>('/APIAddress/Add', (answer) =>
    numbers(rowOf(answer), 'ID'),
  ),
  addressDelete: endpoint.postShop<{ addressId: number }>('/APIAddress/Delete'),

  myCouponList: endpoint.postShop<{ type: CouponTab }, CouponRecord[]>('/APIHome/GetCouponRecord', readCouponRecords),
  /** `shareUserId` is the friend who gives the coupon away; 0 for the user's own coupon. The first record counts. */
  couponDetail: endpoint.postShop<OfCoupon & { shareUserId: number | string }, CouponRecordDetail[]>(
    '/APICoupon/GetCouponRecordModel',
    readCouponRecordDetail,
  ),
  /** Offers a coupon to a friend. */
  shareCoupon: endpoint.postShop<OfCoupon>('/APICoupon/ShareCoupon'),
  receiveCoupon: endpoint.postShop<OfCoupon>('/APICoupon/ReceiveCoupon'),
  /** Takes back a coupon that no friend has taken yet. */
  revokeCoupRecord: endpoint.postShop<OfCoupon>('/APICoupon/RevokeCoupRecord'),

  orderList: endpoint.postShop<
    {
      /**
       * The filter of a tab: "" all, -1 to pay, 6 to share, 1 to ship, 2 to receive, 4 to review. These are not the codes
       * of `Status`.
       */
      st: number | string
      /** From 1. */
      page: number
    },
    ShopOrderItem[]
  >('/APIHome/GetOrder', readOrders),
  orderDetail: endpoint.postShop<OfOrder, ShopOrderDetail>('/APIHome/GetOrderInfo', readOrderDetail),
  cancelOrder: endpoint.postShop<OfOrder>('/APIHome/CancelOrder'),
  orderDelete: endpoint.postShop<OfOrder>('/APIHome/DelOrder'),
  /** Confirms that one line of an order has arrived, by the line's `ID`. */
  orderTakeDelivery: endpoint.postShop<{ orderListId: number }>('/APIHome/FinishOrder'),
  orderProductExpressDetails: endpoint.postShop<OfOrder, ExpressTrace>('/APIHome/GetOrderKD', readTrace),

  orderRefundList: endpoint.postShop<{ st: 1; page: number }, AfterSaleOrder[]>(
    '/APIHome/GetOrderReturned',
    readAfterSaleOrders,
  ),
  /** The first record counts. */
  orderReturnedDetail: endpoint.postShop<{ orderID: string; proId: number }, AfterSaleRecord[]>(
    '/APIOrderReturned/OrdersReturned',
    readAfterSales,
  ),

  allIntegral: endpoint.post<void, { Score: number | undefined }>('/BbsUserIntegral/AllIntegral/2.9.3/', readScore),
  creditsLogList: endpoint.post<
    {
      pageSize: number
      /** From 1. */
      pageIndex: number
      /** Later entries are left out, "yyyy-MM-dd hh:mm:ss". */
      loadDate: string
    },
    IntegralRecordItem[]
  >('/BbsUserIntegral/IntegralRecord/2.9.3/', readPointsLog),
  ActivityList: endpoint.post<void, IntegralActivity[]>('/IntegralActivityInfo/ActivityList/2.9.3/', readPointsWays),
  getUserScoreExpire: endpoint.getNew<void, UserScoreExpire | null>('/MyHome/getUserScoreExpire', readExpiry),

  /** Name and picture of somebody in the community. */
  getInfo: endpoint.post<{ bbsid: BbsuserId }, { name: string; img: string }>('/BBSUserInfo/getInfo', (answer) =>
    texts(isRow(answer) ? answer : {}, 'name', 'img'),
  ),
}
