import type { CorporateTransferInfo } from '@/api/shopPay'
import type { Order, payWays } from '../shopOrder/order'
import { perOwner, perWorld } from '../world/collections'
import type { User } from '../world/users'

/** A payment that the shop has asked a provider for; each request makes another one for the same order. */
export interface AskedPayment {
  order: Order
  way: (typeof payWays)['alipay' | 'wechat']
  yuan: number
}

export const askedPaymentsOf = perWorld(() => new Map<string, AskedPayment>())

/** Yuan that a user has in the shop. */
export const balanceOf = perOwner((_user: User) => ({ yuan: 500 }))

/** What buyers have told about their bank transfers, by the order's number. */
export const transfersOf = perWorld(() => new Map<string, CorporateTransferInfo>())
