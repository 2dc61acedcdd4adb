import { onScopeDispose } from 'vue'
import { isNotDone } from '@/common/failure'
import { checkOwner } from '@/common/requestFamily'
import { getAccount } from '@/common/storage'

/** How a new record of one kind is sent, and found again where the answer was lost. */
export interface NewRecord<Entry, Stored> {
  send(entry: Entry): Promise<unknown>
  /** What the server has made of an entry, if it has taken it. */
  find(sent: Entry): Promise<Stored | undefined>
  /** Takes a found record back when the user has corrected the entry meanwhile. */
  withdraw(stored: Stored): Promise<unknown>
}

/**
 * Enters, changes and deletes the user's records. Where no answer came, nobody knows what the server has done; the next try
 * finds out first, so that nothing stands there twice, nothing corrected stays as it was, and what is gone counts as
 * deleted. A screen that closes before that is known calls `lookAgain`, which makes the lists load anew. In setup:
 *
 *     const changes = useRecordChanges(() => events.emit('refreshBloodpressure', {}))
 *     await changes.enter(entry, newBloodPressure)
 *     await changes.change(() => postNew(bloodPressureEndpoints.setBloodPressures, record))
 *     await changes.remove(() => postNew(bloodPressureEndpoints.delBloodPressures, { id }), () => isThere(id))
 *
 * Each rejects as the request does; the user has been told by then.
 */
export function useRecordChanges(lookAgain?: () => void) {
  const account = getAccount()
  /** The latest entry, as text. */
  let sent: string | undefined
  /** Nobody knows what became of the latest request. */
  let isUnsure = false
  let hasClosed = false

  async function enter<Entry, Stored>(entry: Entry, { send, find, withdraw }: NewRecord<Entry, Stored>): Promise<void> {
    const text = JSON.stringify(entry)
    const stored = isUnsure && sent !== undefined ? await find(JSON.parse(sent) as Entry) : undefined
    checkOwner(account)
    const isCorrected = stored !== undefined && text !== sent
    if (isCorrected) await withdraw(stored)
    isUnsure = isCorrected // a list may still show what was withdrawn, and the new entry may be refused
    if (stored !== undefined && !isCorrected) return
    sent = text
    await change(() => send(JSON.parse(text) as Entry))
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
    if (isUnsure) lookAgain?.()
  })

  return { enter, change, remove }
}
