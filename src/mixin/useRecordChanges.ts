import { onScopeDispose } from 'vue'
import { isExpected, isNotDone } from '@/common/failure'
import { copyOf, isSame } from '@/common/plainData'
import { checkOwner } from '@/common/requestFamily'
import { getAccount } from '@/common/storage'
import * as toast from '@/common/toast'

type RecordId = string | number

/** Remembers over a restart that nobody knows whether the server has a record. A draft is one. */
export interface DoubtMemory {
  doubt?: unknown
  /** To be called when the server turns out to have the record. */
  forget(): void
}

/** How a new record of one kind is sent, and found again where the answer was lost. */
export interface NewRecord<Entry, Stored> {
  send(entry: Entry): Promise<unknown>
  /** Gives the stored records that may have come of an entry, the likeliest first. */
  find(sent: Entry): Promise<readonly Stored[]>
  idOf(stored: Stored): RecordId
  /**
   * Deletes a stored record that the user has corrected in the form since, once the corrected one is stored. Without it,
   * both stay.
   */
  withdraw?(stored: Stored): Promise<unknown>
  /**
   * The server keeps only one such record, as with a bound device, so the old one has to be deleted before the new one is
   * sent.
   */
  isSingle?: boolean
  /**
   * Whether a stored record stands, though the user has corrected it in the form since: it cannot be taken back, or has used
   * something up, as an order does with the cart.
   */
  isFinal?(stored: Stored): boolean
  /**
   * For records of which two alike are normal: gives the ids that were there before the form opened (see `useEarlierIds`).
   * Without them an older record could be taken for the one that was sent, and be deleted.
   */
  earlier?(): Promise<readonly RecordId[] | undefined>
}

/**
 * The entry that was sent last. It is remembered until the server certainly has it, and has none of the records that it
 * replaces.
 */
interface Sent<Entry, Stored> {
  entry: Entry
  /** Ids of records that were there before, and so have not come of this entry; undefined if they could not be read. */
  others?: readonly RecordId[]
  replaced: readonly { entry: Entry; stored: Stored }[]
}

/**
 * Enters, changes and deletes the user's records. If an answer is lost, nobody knows what the server has done, so the next
 * try finds that out first: no record is stored twice, a correction replaces what was sent before, and a record that is gone
 * counts as deleted. If the screen closes before this is known, `lookAgain` is called, which should make the lists load
 * anew. In setup:
 *
 *     const changes = useRecordChanges(() => events.emit('refreshBloodpressure', {}))
 *     await changes.enter(entry, newBloodPressure)
 *     await changes.change(() => postNew(bloodPressureEndpoints.setBloodPressures, record))
 *     await changes.remove(() => postNew(bloodPressureEndpoints.delBloodPressures, { id }), () => isThere(id))
 *
 * Each of them rejects as the request does; the user has been told by then. A form with a draft passes it on, so that what
 * is unknown is remembered as long as what was typed. `lookBack` then finds out when the form opens again:
 *
 *     const changes = useRecordChanges(lookAgain, draft)
 *     void changes.lookBack(newCase)
 */
export function useRecordChanges(lookAgain?: () => void, memory: DoubtMemory = { forget() {} }) {
  const account = getAccount()
  /** What an earlier opening of the form has sent without an answer. */
  const sentEarlier = memory.doubt
  /** The latest request got no answer, so the server may have carried it out or not. */
  let isUnsure = false
  let isEntering = false
  let hasClosed = false

  /** Gives the server's answer, or the stored record if an earlier try turns out to have been successful. */
  async function enter<Entry, Stored>(entry: Entry, record: NewRecord<Entry, Stored>): Promise<unknown> {
    isEntering = true
    try {
      return await enterOnce(entry, record)
    } finally {
      isEntering = false
    }
  }

  async function enterOnce<Entry, Stored>(entry: Entry, record: NewRecord<Entry, Stored>): Promise<unknown> {
    const given = copyOf(entry) // what the user types meanwhile is not sent
    const last = memory.doubt as Sent<Entry, Stored> | undefined
    const stored = last && (await findSent(last, record))
    checkOwner(account)
    const isThere = stored !== undefined && (isSame(last?.entry, given) || record.isFinal?.(stored))
    const answer = isThere ? stored : await replace(last, stored, given, record)
    await withdrawReplaced(record)
    memory.doubt = undefined
    isUnsure = false
    return answer
  }

  async function findSent<Entry, Stored>(
    { entry, others, replaced }: Sent<Entry, Stored>,
    { find, idOf }: NewRecord<Entry, Stored>,
  ): Promise<Stored | undefined> {
    if (!others) return undefined // nobody can tell, and storing it twice is better than not at all
    const known = new Set([...others, ...replaced.map(({ stored }) => idOf(stored))].map(String))
    return (await find(entry)).find((stored) => !known.has(String(idOf(stored))))
  }

  async function replace<Entry, Stored>(
    last: Sent<Entry, Stored> | undefined,
    stored: Stored | undefined,
    entry: Entry,
    record: NewRecord<Entry, Stored>,
  ): Promise<unknown> {
    const others = last ? last.others : record.earlier ? await record.earlier() : []
    const replaced = last?.replaced ?? []
    if (!last || stored === undefined) memory.doubt = { entry, others, replaced }
    // What an earlier opening of the form has sent may have been read and acted upon since, so it is not replaced.
    else if (last === sentEarlier) memory.doubt = { entry, others: others?.concat(record.idOf(stored)), replaced }
    else memory.doubt = { entry, others, replaced: [...replaced, { entry: last.entry, stored }] }

    if (record.isSingle) await withdrawReplaced(record)
    try {
      return await change(() => record.send(entry))
    } catch (failure) {
      if (isNotDone(failure)) memory.doubt = last
      throw failure
    }
  }

  async function withdrawReplaced<Entry, Stored>({ find, idOf, withdraw }: NewRecord<Entry, Stored>): Promise<void> {
    const sent = memory.doubt as Sent<Entry, Stored>
    for (const { entry, stored } of withdraw ? sent.replaced : []) {
      const isThere = async () => (await find(entry)).some((one) => String(idOf(one)) === String(idOf(stored)))
      await remove(() => Promise.resolve(withdraw?.(stored)), isThere)
    }
    memory.doubt = { ...sent, replaced: [] }
  }

  /**
   * Looks for what an earlier opening of the form has sent. If the server has it, the draft is no longer needed. Rejects if
   * nobody can tell now. While the user saves, it leaves the draft alone: the saving looks for the same.
   */
  async function findEarlier<Entry, Stored>(
    record: NewRecord<Entry, Stored>,
    tell: (stored: Stored) => void,
  ): Promise<void> {
    if (!sentEarlier || memory.doubt !== sentEarlier) return
    const stored = await findSent(sentEarlier as Sent<Entry, Stored>, record)
    if (stored === undefined || hasClosed || isEntering || memory.doubt !== sentEarlier) return
    await withdrawReplaced(record)
    memory.forget()
    tell(stored)
  }

  /** The same for a form that can wait: its next try looks again. */
  async function lookBack<Entry, Stored>(
    record: NewRecord<Entry, Stored>,
    tell: (stored: Stored) => void = () => toast.show('上次填写的内容已保存'),
  ): Promise<void> {
    await findEarlier(record, tell).catch((failure: unknown) => {
      if (!isExpected(failure)) throw failure
    })
  }

  async function change<Answer>(send: () => Promise<Answer>): Promise<Answer> {
    checkOwner(account)
    const wasUnsure = isUnsure
    isUnsure = true // until there is an answer: the screen may close before
    try {
      const answer = await send()
      isUnsure = false
      return answer
    } catch (failure) {
      if (isNotDone(failure)) isUnsure = wasUnsure
      else if (hasClosed) lookAgain?.()
      throw failure
    }
  }

  async function remove(send: () => Promise<unknown>, isThere: () => Promise<boolean>): Promise<void> {
    if (isUnsure && !(await isThere())) {
      isUnsure = false
      return
    }
    try {
      await change(send)
    } catch (failure) {
      // It may have been deleted on another phone.
      if (!isNotDone(failure) || (await isThere().catch(() => true))) throw failure
    }
  }

  onScopeDispose(() => {
    hasClosed = true
    if (isUnsure || (memory.doubt && memory.doubt !== sentEarlier)) lookAgain?.()
  })

  return { enter, findEarlier, lookBack, change, remove }
}
