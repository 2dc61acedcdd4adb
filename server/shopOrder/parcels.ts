/*
 * Derives a parcel's progress from its sending time and the world's clock at each call, so no step
 * is stored on the order. `stepsOf` dates the fixed steps, and both exports read its newest-first
 * list: one takes the head, the other turns all of it into a trace.
 */
import type { ExpressTrace } from '@/api/shopOrder'
import { timeText } from '../world/times'
import { worldOf } from '../world/users'
import type { Order } from './order'

/** What happens to a parcel, by the hours after it was sent. */
const steps = [
  { hours: 0, state: '在途中', context: '商家已发货，包裹已由快递员揽收' },
  { hours: 5, state: '在途中', context: '快件已到达【广州白云中转场】' },
  { hours: 20, state: '在途中', context: '快件已到达本市营业点，即将派送' },
  { hours: 26, state: '派件中', context: '快递员正在派送途中，请保持电话畅通' },
  { hours: 30, state: '已签收', context: '快件已签收，感谢使用，期待再次为您服务' },
] as const
const stateCodes = { 在途中: '1', 派件中: '2', 已签收: '3' } as const

/** Where the parcel is by now, the latest step first. */
function stepsOf({ parcel, buyer }: Order) {
  if (!parcel) return []
  const { sentAt, receivedAt } = parcel
  const now = worldOf(buyer).now()
  // A receipt caps the later steps: when a parcel is received 10 hours after sending, the steps of
  // hours 20, 26 and 30 move to hour 10 and count as passed.
  return steps
    .map((step) => ({
      ...step,
      at: new Date(Math.min(sentAt.getTime() + step.hours * 3_600_000, receivedAt?.getTime() ?? Infinity)),
    }))
    .filter(({ at }) => at <= now)
    .toReversed()
}

export const latestStep = (order: Order) => stepsOf(order)[0]

export function traceOf(order: Order): ExpressTrace {
  const passed = stepsOf(order)
  const [latest] = passed
  return {
    state: latest ? stateCodes[latest.state] : '0',
    nu: order.parcel?.number ?? '',
    logisCompany: order.parcel?.company ?? '',
    data: passed.map(({ context, at }) => ({ context, ftime: timeText(at) })),
  }
}
