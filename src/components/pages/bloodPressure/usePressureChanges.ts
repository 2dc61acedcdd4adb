import {
  type BloodPressureEntry,
  bloodPressureEndpoints,
  type BloodPressureRecord,
  manualPressure,
} from '@/api/bloodPressure'
import { formatToDay, getDayBeforeDay, getServerTimeStamp } from '@/common/dateFormat'
import { events } from '@/common/events'
import { getNew, postNew } from '@/common/request'
import { getbbsUserId } from '@/common/storage'
import { findInPages } from '@/mixin/findInPages'
import type { useDraft } from '@/mixin/useDraft'
import { type NewRecord, useRecordChanges } from '@/mixin/useRecordChanges'

/**
 * Enters, edits and deletes the patient's own blood pressure so that a lost answer does no harm. Call it in setup. A
 * form for a new record passes its draft.
 */
export function usePressureChanges(draft?: ReturnType<typeof useDraft>) {
  const changes = useRecordChanges(() => events.emit('refreshBloodpressure', {}), draft)

  const newRecord: NewRecord<BloodPressureEntry, BloodPressureRecord> = {
    send: (entry) => postNew(bloodPressureEndpoints.createBloodPressures, entry),
    /** Compares only what tells one measurement from another; a remark does not. */
    async find(sent) {
      const records = await recordsOfDay(sent.pressureTime)
      return records.filter(
        (record) =>
          record.dataSource === manualPressure
          && record.high === sent.high
          && record.low === sent.low
          && record.heartRate === sent.heartRate
          && getServerTimeStamp(record.pressureTime) === getServerTimeStamp(sent.pressureTime),
      )
    },
    idOf: ({ id }) => id,
    withdraw: ({ id }) => postNew(bloodPressureEndpoints.delBloodPressures, { id }),
  }

  void changes.lookBack(newRecord)

  return {
    /**
     * The record as the server has it now. If it is not found on its day, all records are searched: its time may have
     * been changed.
     */
    async find({ id, pressureTime }: BloodPressureRecord): Promise<BloodPressureRecord | undefined> {
      const isIt = (record: BloodPressureRecord) => record.id === id
      const ofDay = getServerTimeStamp(pressureTime) ? await recordsOfDay(pressureTime) : []
      const page = (number: number) => getNew(bloodPressureEndpoints.listBloodPressures, { page: number })
      return ofDay.find(isIt) ?? (await findInPages(page, { isIt, idOf: (record) => record.id }))[0]
    },
    enter: (entry: BloodPressureEntry) => changes.enter(entry, newRecord),
    edit: (record: BloodPressureRecord) =>
      changes.change(() => postNew(bloodPressureEndpoints.setBloodPressures, record)),
    remove: ({ id, pressureTime }: BloodPressureRecord) =>
      changes.remove(
        () => postNew(bloodPressureEndpoints.delBloodPressures, { id }),
        async () =>
          !getServerTimeStamp(pressureTime) || (await recordsOfDay(pressureTime)).some((record) => record.id === id),
      ),
  }
}

/** Asks for two days: some servers end a period at the midnight before its last day, and so leave that day out. */
function recordsOfDay(time: string): Promise<BloodPressureRecord[]> {
  const [start, dayAfter] = [formatToDay(time), getDayBeforeDay(time, 0)]
  return getNew(bloodPressureEndpoints.bloodpRessuresLine, { bbsid: getbbsUserId(), start, end: dayAfter })
}
