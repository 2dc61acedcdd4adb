import { ref } from 'vue'
import {
  type StoreId,
  type WithdrawalKind,
  type WithdrawalReceipt,
  type WithdrawalRecord,
  withdrawalEndpoints,
} from '@/api/withdrawal'
import { isNotDone } from '@/common/failure'
import { getStore, postStore } from '@/common/request'
import { getItem, setUserItem } from '@/common/storage'
import { withoutSign } from './amounts'

/** One withdrawal as the counselor has confirmed it. */
export interface Order {
  bankId: StoreId
  workload: string
  type: WithdrawalKind
  code: string
  /** Withdrawals of as much workload that the store had before. */
  alike: readonly string[]
}

type Sent = Pick<Order, 'workload' | 'type' | 'alike'>

const key = 'withdrawal in doubt'
const mostRecords = 1000

/** The latest request: its counselor may leave the screen while it is under way, and come back. */
let underWay: Promise<WithdrawalReceipt | undefined> | undefined

export async function withdrawalsLike({
  workload,
  type,
}: Pick<Order, 'workload' | 'type'>): Promise<WithdrawalRecord[]> {
  const asked = { withdrawType: type, page: 1, pageSize: mostRecords }
  const records = await getStore(withdrawalEndpoints.GetWithdrawalList, asked)
  return records.filter(({ ApplyWorkload }) => Number(ApplyWorkload) === Number(workload))
}

/**
 * Has the store book a withdrawal. Where its answer was lost, nobody knows whether it has; the phone keeps that, also when the
 * app ends, and `look` has to find out before anything else is sent.
 */
export function useBooking() {
  const isInDoubt = ref(getItem(key) !== '')

  function keep(sent: Sent | undefined): void {
    setUserItem(key, sent)
    isInDoubt.value = sent !== undefined
  }

  async function send({ alike, ...order }: Order): Promise<WithdrawalReceipt> {
    setUserItem(key, { workload: order.workload, type: order.type, alike } satisfies Sent)
    try {
      const receipt = await postStore(withdrawalEndpoints.AddWithdrawalWorkloadV2, order)
      keep(undefined)
      return receipt
    } catch (failure) {
      if (isNotDone(failure)) keep(undefined)
      else isInDoubt.value = true
      throw failure
    }
  }

  return {
    isInDoubt,
    book(order: Order): Promise<WithdrawalReceipt> {
      const booking = send(order)
      underWay = booking.catch(() => undefined)
      return booking
    },
    /** The withdrawal of which nobody knew, if the store has it. */
    async look(): Promise<WithdrawalReceipt | undefined> {
      const receipt = (await underWay) ?? (await findSent())
      underWay = undefined
      keep(undefined)
      return receipt
    },
  }
}

async function findSent(): Promise<WithdrawalReceipt | undefined> {
  const sent = getItem(key) as Sent | ''
  if (!sent) return undefined
  const record = (await withdrawalsLike(sent)).find(({ ID }) => !sent.alike.includes(String(ID)))
  return record && receiptOf(record)
}

const receiptOf = (record: WithdrawalRecord): WithdrawalReceipt => ({
  Workload: record.ApplyWorkload,
  WithdrawalAmount: withoutSign(record.ApplyTotal),
  TaxDeduction: record.TaxDeduction,
  BankName: record.BankName,
  BankAccountNumber: record.BankAccountNumber.slice(-4),
  WithdrawOrder: record.WithdrawOrder,
  ApplyTime: record.ApplyTime,
})
