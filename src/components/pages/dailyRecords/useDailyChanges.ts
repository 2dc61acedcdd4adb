import { findInPages } from '@/mixin/findInPages'
import type { useDraft } from '@/mixin/useDraft'
import { useEarlierIds } from '@/mixin/useEarlierIds'
import { type NewRecord, useRecordChanges } from '@/mixin/useRecordChanges'

interface DailyRecords<Entry, Stored> {
  /** The server's entries of these days. */
  load: (days: Days) => Promise<Stored[]>
  idOf: (stored: Stored) => number | string
  isSame: (entry: Entry, stored: Stored) => boolean
  send: (entry: Entry) => Promise<unknown>
  remove: (stored: Stored) => Promise<unknown>
  /** Makes the lists load anew. */
  lookAgain: () => void
}

/** `page` counts from 1, the latest days first. */
interface Days {
  page: number
  size: number
}

export interface EntryOptions {
  /** A form is open for a new entry. */
  isNew?: boolean
  draft?: ReturnType<typeof useDraft>
}

/** The days in which a new entry is looked for after a lost answer: hardly anybody enters older ones. */
const latestDays: Days = { page: 1, size: 50 }

/**
 * Enters, changes and deletes what a patient writes down day by day, so that a lost answer does no harm. A day may hold
 * two equal entries, such as two walks. So after a lost answer only an entry that was not there when the form opened
 * counts as the sent one.
 */
export function useDailyChanges<Entry, Stored>(
  records: DailyRecords<Entry, Stored>,
  { isNew = false, draft }: EntryOptions = {},
) {
  const changes = useRecordChanges(records.lookAgain, draft)
  const newEntry: NewRecord<Entry, Stored> = {
    send: records.send,
    find: async (sent) => (await records.load(latestDays)).filter((one) => records.isSame(sent, one)),
    idOf: records.idOf,
    earlier: isNew ? useEarlierIds(async () => (await records.load(latestDays)).map(records.idOf)) : undefined,
    withdraw: records.remove,
  }
  if (isNew) void changes.lookBack(newEntry)

  /** The entry as the server has it now. All days are searched, since its day may have been changed. */
  async function find(stored: Stored): Promise<Stored | undefined> {
    const search = { isIt: (one: Stored) => records.idOf(one) === records.idOf(stored), idOf: records.idOf }
    return (await findInPages((page) => records.load({ ...latestDays, page }), search))[0]
  }

  return {
    find,
    change: changes.change,
    async enter(entry: Entry): Promise<void> {
      await changes.enter(entry, newEntry)
    },
    remove: (stored: Stored) =>
      changes.remove(
        () => records.remove(stored),
        async () => (await find(stored)) !== undefined,
      ),
  }
}
