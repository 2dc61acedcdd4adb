/*
 * Answers what has been settled for a counselor: totals for a month and an action, and the single
 * orders inside such a total. Both start from `settledWorkOf` and work out the batch number again
 * from each piece of work, so a `BatchNo` from the first leads the second to the same works
 * without being stored.
 */
import type { SettledOrderWorkload, WorkloadSettlement } from '@/api/withdrawal'
import { ordersOf } from '../shopOrder/data'
import { timeText } from '../world/times'
import type { Counselor } from '../world/users'
import { monthOf, orderActionId, sumOf, type Work } from '../workload/data'
import { settledOn, settledWorkOf } from './data'

const isOfOrder = ({ actionid }: Work): boolean => actionid === orderActionId
/** The number of a settlement. It holds the workload of one month for one kind of action. */
const batchOf = (work: Work): string => `${monthOf(work).replace('-', '')}${work.actionid}`

/** Type 1 gives the settlements of orders, every other type all the rest. */
export function settlementsOf(counselor: Counselor, classType: number): WorkloadSettlement[] {
  const works = settledWorkOf(counselor).filter((work) => isOfOrder(work) === (classType === 1))
  // The Map leaves one work per batch, the last one met, and its date and title stand for the
  // batch. An order of March 2024 falls into batch "20240321".
  return [...new Map(works.map((work) => [batchOf(work), work]))].map(([BatchNo, work]) => ({
    Month: monthOf(work).replace('-', '年'),
    BatchNo,
    Workload: sumOf(works.filter((other) => batchOf(other) === BatchNo)),
    CreateDate: timeText(settledOn(work)),
    ClassName: work.title,
  }))
}

export const ordersOfBatch = (counselor: Counselor, batchNo: string): SettledOrderWorkload[] =>
  settledWorkOf(counselor)
    .filter((work) => isOfOrder(work) && batchOf(work) === batchNo)
    .flatMap(({ patient, created_at, count_workload }) => {
      // Work holds no order id, so the order is found by its creation time, equal to the second.
      const order = patient && ordersOf(patient).find(({ createdAt }) => timeText(createdAt) === created_at)
      const [line] = order?.lines ?? []
      if (!order || !line) return []
      return {
        OrderID: order.id,
        StatusName: '已收货',
        ProImg: line.image,
        ProductName: line.title,
        ProductAmount: order.total.toFixed(2),
        NumberPens: count_workload,
        userName: patient.name,
        CreateOrderDate: created_at,
      }
    })
