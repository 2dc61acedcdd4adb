/*
 * Completes the corporate orders of the sample patient and counselor that still wait for money.
 */
import { orderStatus } from '@/api/shopOrder'
import type { LocalServers } from '../core/localServers'
import { ordersOf, recordPayment } from '../shopOrder/data'
import { payWays } from '../shopOrder/order'

/** The bank transfers of companies have arrived. */
export function bankTransfersArrive({ world }: LocalServers) {
  // Needs both the unpaid status and the corporate pay way; the full total is recorded, without a
  // campaign's cut.
  for (const buyer of [world.users.sample('patient'), world.users.sample('counselor')])
    for (const order of ordersOf(buyer))
      if (order.status === orderStatus.unpaid && order.payId === payWays.corporate.payId)
        recordPayment(order, payWays.corporate, order.total)
}
