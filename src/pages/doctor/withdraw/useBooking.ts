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
import { paidText } from './amounts'

/** One withdrawal as the counselor has confirmed it. */
export interface Order {
  bankId: StoreId
  workload: string
  type: WithdrawalKind
  code: string
  /** Withdrawals of as much workload that the store had before. */
  alike: readonly string[]
}

/** A withdrawal whose answer was lost. */
interface Sent extends Pick<Order, 'workload' | 'type' | 'alike'> {
  /** When the store did not have it. A slow one may book it yet. */
  missedAt?: number
}

const key = 'withdrawal in doubt'
const slownessMs = 10 * 60_000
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
  const isInDoubt = ref(isUnknown())

  async function send({ alike, ...order }: Order): Promise<WithdrawalReceipt> {
    const before = sentBefore()
    keep({ workload: order.workload, type: order.type, alike })
    try {
      const receipt = await postStore(withdrawalEndpoints.AddWithdrawalWorkloadV2, order)
      keep(undefined)
      return receipt
    } catch (failure) {
      if (isNotDone(failure)) keep(before)
      isInDoubt.value = isUnknown()
      throw failure
    }
  }

  return {
    /** Nobody has looked yet. */
    isInDoubt,
    /** Also where its answer has reached a screen that was left: this one still speaks of a doubt. */
    mayBeBooked: () => isInDoubt.value || sentBefore() !== undefined,
    book(order: Order): Promise<WithdrawalReceipt> {
      const booking = send(order)
      underWay = booking.catch(() => undefined)
      return booking
    },
    async look(): Promise<WithdrawalReceipt | undefined> {
      const receipt = await look()
      isInDoubt.value = false
      return receipt
    },
  }
}

/** Deletes one record, or all by an empty id. What is in doubt is looked for before: without its record nobody would find it. */
export async function deleteRecords(withdrawalId: StoreId): Promise<void> {
  await look()
  await postStore(withdrawalEndpoints.DeleteAllWithdrawal, { withdrawalId })
}

function sentBefore(): Sent | undefined {
  const sent = getItem(key) as Sent | ''
  return sent && Date.now() - (sent.missedAt ?? Date.now()) <= slownessMs ? sent : undefined
}

function isUnknown(): boolean {
  const sent = sentBefore()
  return !!sent && !sent.missedAt
}

const keep = (sent: Sent | undefined): void => setUserItem(key, sent)

/** The withdrawal of which nobody knew, if the store has it. */
async function look(): Promise<WithdrawalReceipt | undefined> {
  const answer = await underWay
  const sent = sentBefore()
  const receipt = answer ?? (sent && (await find(sent)))
  underWay = undefined
  keep(receipt || !sent ? undefined : { missedAt: Date.now(), ...sent })
  return receipt
}

async function find({ alike, ...sent }: Sent): Promise<WithdrawalReceipt | undefined> {
  const record = (await withdrawalsLike(sent)).find(({ ID }) => !alike.includes(String(ID)))
  return record && receiptOf(record)
}

const receiptOf = (record: WithdrawalRecord): WithdrawalReceipt => ({
  Workload: record.ApplyWorkload,
  WithdrawalAmount: paidText(record.ApplyTotal),
  TaxDeduction: record.TaxDeduction,
  BankName: record.BankName,
  BankAccountNumber: record.BankAccountNumber.slice(-4),
  WithdrawOrder: record.WithdrawOrder,
  ApplyTime: record.ApplyTime,
})
