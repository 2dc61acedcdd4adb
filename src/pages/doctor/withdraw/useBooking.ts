import { computed, shallowRef } from 'vue'
import {
  type StoreId,
  type WithdrawalKind,
  type WithdrawalReceipt,
  type WithdrawalRecord,
  withdrawalEndpoints,
} from '@/api/withdrawal'
import { doubtsOf } from '@/common/doubts'
import { isNotDone } from '@/common/failure'
import { getStore, postStore } from '@/common/request'
import { paidText } from './amounts'

/** One withdrawal as the counselor has confirmed it. */
export interface Order {
  bankId: StoreId
  workload: string
  type: WithdrawalKind
  code: string
  /** The ids of earlier withdrawals of the same amount. A record with another id must be the new one. */
  alike: readonly string[]
}

/** A withdrawal that was sent and has had no answer yet. */
interface Sending extends Pick<Order, 'workload' | 'type' | 'alike'> {
  /** When the store was asked and did not have it. A slow store may still book it. */
  missedAt?: number
}

const sendings = doubtsOf<Sending>('withdrawal')
type Sent = ReturnType<typeof sendings.keep>

const slownessMs = 10 * 60_000
const mostRecords = 1000

/** The latest request. The counselor may leave the screen while it is under way, and come back. */
let underWay: { at: number; answer: Promise<WithdrawalReceipt | undefined> } | undefined

export async function withdrawalsLike({
  workload,
  type,
}: Pick<Order, 'workload' | 'type'>): Promise<WithdrawalRecord[]> {
  const asked = { withdrawType: type, page: 1, pageSize: mostRecords }
  const records = await getStore(withdrawalEndpoints.GetWithdrawalList, asked)
  return records.filter(({ ApplyWorkload }) => Number(ApplyWorkload) === Number(workload))
}

/**
 * Has the store book a withdrawal. If the answer is lost, the store may have booked it or not. The phone remembers this
 * doubt even after the app has ended, and `look` has to settle it before anything else is sent.
 */
export function useBooking() {
  /** The withdrawals in doubt that this screen tells about. Their answers may have reached another screen since. */
  const unknown = shallowRef(unanswered())

  async function send({ alike, ...order }: Order, sent: Sent): Promise<WithdrawalReceipt> {
    try {
      const receipt = await postStore(withdrawalEndpoints.AddWithdrawalWorkloadV2, order)
      sendings.drop(sent, ...sendings.all().filter(({ missedAt }) => missedAt))
      return receipt
    } catch (failure) {
      if (isNotDone(failure)) sendings.drop(sent)
      unknown.value = unanswered()
      throw failure
    }
  }

  return {
    isInDoubt: computed(() => unknown.value.length > 0),
    mayBeBooked: () => unknown.value.length > 0 || maybeBooked().length > 0,
    /** `confirmed` fills in what the store's receipt leaves out. */
    book(order: Order, confirmed: Partial<WithdrawalReceipt>): Promise<WithdrawalReceipt> {
      const { workload, type, alike } = order
      const sent = sendings.keep({ workload, type, alike })
      const booking = send(order, sent).then((receipt) => filledFrom(confirmed, receipt))
      underWay = { at: sent.at, answer: booking.catch(() => undefined) }
      return booking
    },
    async look(): Promise<WithdrawalReceipt | undefined> {
      const receipt = await look(unknown.value)
      unknown.value = []
      return receipt
    },
  }
}

/**
 * Deletes one record, or all of them by an empty id. Withdrawals in doubt are looked for first: once its record is
 * gone, nobody can tell that a withdrawal was booked.
 */
export async function deleteRecords(withdrawalId: StoreId): Promise<void> {
  await look()
  await postStore(withdrawalEndpoints.DeleteAllWithdrawal, { withdrawalId })
}

const maybeBooked = (): Sent[] =>
  sendings.all().filter(({ missedAt }) => !missedAt || Date.now() - missedAt <= slownessMs)

const unanswered = (): Sent[] => sendings.all().filter(({ missedAt }) => !missedAt)

/**
 * Looks for the withdrawals in doubt, and gives the receipt of one that the store has booked. `seen` are those that the
 * screen tells about; they may have been answered meanwhile.
 */
async function look(seen: readonly Sent[] = []): Promise<WithdrawalReceipt | undefined> {
  const present = maybeBooked()
  const answered = seen.filter(({ at }) => !present.some((sent) => sent.at === at))
  let found: WithdrawalReceipt | undefined
  for (const sent of [...answered, ...present]) {
    const receipt = (underWay?.at === sent.at ? await underWay.answer : undefined) ?? (await find(sent))
    found ??= receipt
    if (receipt) sendings.drop(sent)
    else if (present.includes(sent)) sendings.keep({ missedAt: Date.now(), ...sent })
  }
  return found
}

async function find({ alike, ...sent }: Sent): Promise<WithdrawalReceipt | undefined> {
  const record = (await withdrawalsLike(sent)).find(({ ID }) => !alike.includes(String(ID)))
  return record && receiptOf(record)
}

function filledFrom(confirmed: Partial<WithdrawalReceipt>, receipt: WithdrawalReceipt): WithdrawalReceipt {
  const told = Object.entries(receipt).filter(([, value]) => value !== '')
  return { ...receipt, ...confirmed, ...Object.fromEntries(told) }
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
