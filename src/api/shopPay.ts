import { endpoint } from '@/common/endpoint'
import type { WeChatPayOrder } from '@/platform/payment'
import { codes, isRow, numberOf, numbers, rowOf, textOf, texts } from './answers'
import { type PayCampaign, readCampaign } from './checkout'
import { amountOf, type Yuan } from './priceUtil'
import { readCoupons, type ShopCoupon } from './shopCoupon'

interface OrderToPay {
  orderId: string
  platform: 'APP支付'
}
/** The shop spells the same key differently for the buyer's own payment and for a friend's. */
type OwnPayment = OrderToPay & { isPayAnother: 0 }
type FriendPayment = OrderToPay & { IsPayAnother: 1 }

/** What a company that pays by bank transfer tells about itself and its transfer. */
export interface CorporateTransferInfo {
  orderID: string
  /** -1 until the buyer has chosen. */
  isNeedInvoice: number
  companyName: string
  taxNumber: string
  address: string
  tel: string
  accountBank: string
  accountNumber: string
  /** "yyyy-MM-dd hh:mm:ss" */
  payCorporateDate: string
  /** Pictures of the voucher, their addresses joined by ",". */
  payCorporateFile: string
  /** 1: the shop has accepted the transfer, and nothing can be changed. */
  auditState: number
  auditDate?: string
}

/** WeChat's payment object, which the shop sends as a record or as its JSON text. It is passed on unchanged. */
function readWeChatOrder(answer: unknown): WeChatPayOrder {
  return rowOf(typeof answer === 'string' ? JSON.parse(answer) : answer)
}

function readAlipayOrder(answer: unknown): string {
  const order = textOf(answer)
  if (!order) throw new Error('The shop has sent no payment')
  return order
}

/**
 * Gives null if no transfer is saved for the order. Fields that the app does not know stay, since the shop wants them back.
 */
function readTransfer(answer: unknown): CorporateTransferInfo | null {
  if (!isRow(answer) || !textOf(answer.orderID)) return null
  return {
    ...answer,
    ...texts(answer, 'orderID', 'companyName', 'taxNumber', 'address', 'tel', 'accountBank', 'accountNumber'),
    ...texts(answer, 'payCorporateDate', 'payCorporateFile'),
    ...codes(answer, 'isNeedInvoice'),
    ...numbers(answer, 'auditState'),
  }
}

export const payEndpoints = {
  /** The amount to pay. Refused with 1001 or 24000 if nothing is left to pay. */
  GetPayOrderInfo: endpoint.postShop<{ orderId: string }, Yuan>('/APIPayOrder/GetPayOrderInfo', amountOf),
  /** The user's balance in the shop. */
  GetPaymentInfo: endpoint.postShop<void, { balance: Yuan }>('/APIOrder/GetPaymentInfo', (answer) => ({
    balance: numberOf(rowOf(answer).balance) ?? 0,
  })),
  /** Pays from the balance, or notes that a company transfers the money. */
  PayOrder: endpoint.postShop<
    (OwnPayment & { paytype: 'PublicToPublic' | 'accountpay' }) | (FriendPayment & { paytype: '1' })
  >('/APIOrder/PayOrder'),
  WeChatLoad: endpoint.postShop<OwnPayment, WeChatPayOrder>('/APIPayOrder/WeChatLoad', readWeChatOrder),
  /** The text that Alipay needs for the payment. HTML entities in it must be decoded first. */
  AlipayTradeAppPay: endpoint.postShop<OwnPayment, string>('/APIPayOrder/AlipayTradeAppPay', readAlipayOrder),
  GetWeChatPayData: endpoint.postShop<FriendPayment, WeChatPayOrder>('/APIPayOrder/GetWeChatPayData', readWeChatOrder),
  /** All points of the user. */
  GetUserAllScore: endpoint.postShop<void, number>('/APIPayOrder/GetUserAllScore', (answer) => numberOf(answer) ?? 0),
  /** Lets a friend pay. */
  AddOrderPayAnother: endpoint.postShop<{ orderId: string }>('/APIOrderPayAnother/AddOrderPayAnother'),
  /** Minutes until an unpaid order is closed. */
  GetOrderCloseTime: endpoint.postShop<void, number | undefined>('/APIOrder/GetOrderCloseTime', numberOf),
  /** Refused as long as the order is not paid. */
  GetOrderPayStatus: endpoint.postShop<{ orderId: string }>('/APIOrder/GetOrderPayStatus'),
  /** Coupons that came with a paid order. */
  GetOrderGiveCoupon: endpoint.getShop<{ orderId: string }, ShopCoupon[]>(
    '/APIPayOrder/GetOrderGiveCoupon',
    readCoupons,
  ),
  /** The campaign during which friends pay less. */
  GetOrderPayAnotherSet: endpoint.getShop<void, PayCampaign | null>(
    '/APIOrderPayAnother/GetOrderPayAnotherSet',
    readCampaign,
  ),
  PayCorporate: endpoint.postShop<CorporateTransferInfo>('/APIPayOrder/PayCorporate'),
  GetCorporate: endpoint.getShop<{ orderId: string }, CorporateTransferInfo | null>(
    '/APIPayOrder/GetCorporate',
    readTransfer,
  ),
}
