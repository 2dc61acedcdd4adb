import type { SettledOrderWorkload, WorkloadSettlement } from '@/api/withdrawal'
import { pictureAddress } from '../core/pictures'
import { timeText } from '../world/times'
import type { Counselor } from '../world/users'
import { monthOf, orderActionId, sumOf, type Work } from '../workload/data'
import { settledOn, settledWorkOf } from './data'

const isOfOrder = ({ actionid }: Work): boolean => actionid === orderActionId
/** What is settled together. */
const batchOf = (work: Work): string => `${monthOf(work).replace('-', '')}${work.actionid}`

/** 1 the orders of each month; else all other workload. */
export function settlementsOf(counselor: Counselor, classType: number): WorkloadSettlement[] {
  const works = settledWorkOf(counselor).filter((work) => isOfOrder(work) === (classType === 1))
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
    .map(({ patient, created_at, count_workload, title }) => ({
      OrderID: `${created_at.replace(/\D/g, '')}${patient?.id ?? ''}`,
      StatusName: '已收货',
      ProImg: pictureAddress('血糖试纸', 200, 200),
      ProductName: title.replace('购买', ''),
      ProductAmount: '129.00',
      NumberPens: count_workload,
      userName: patient?.name ?? '',
      CreateOrderDate: created_at,
    }))
