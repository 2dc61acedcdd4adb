import { orderStatus } from '@/api/shopOrder'
import type { LocalServers } from '../core/localServers'
import { accept, afterSalesOf, finish } from '../shopReturn/data'
import { ordersOf, sendOrder } from './data'

const buyers = ({ world }: LocalServers) => [world.users.sample('patient'), world.users.sample('counselor')]

/** The shop sends everything that is paid. */
export function shopSendsOrders(servers: LocalServers) {
  for (const buyer of buyers(servers))
    ordersOf(buyer)
      .filter(({ status }) => status === orderStatus.toShip)
      .forEach(sendOrder)
}

/** The shop agrees to whatever is asked after a sale, and finishes what has come back. */
export function shopAcceptsReturns(servers: LocalServers) {
  for (const request of buyers(servers).flatMap((buyer) => afterSalesOf(buyer))) {
    if (request.state === 'asked') accept(request)
    else if (request.state === 'sentBack') finish(request)
  }
}

export function shopRefusesReturns(servers: LocalServers) {
  for (const request of buyers(servers).flatMap((buyer) => afterSalesOf(buyer)))
    if (request.state === 'asked') Object.assign(request, { state: 'refused', shopNote: '商品已拆封，不能退换' })
}

/** Something in the unpaid orders is no longer what was ordered. */
export function unpaidOrdersChange(servers: LocalServers) {
  for (const order of buyers(servers).flatMap((buyer) => ordersOf(buyer)))
    if (order.status === orderStatus.unpaid) order.changeNote = '您购买的商品已更换新包装，规格不变。'
}
