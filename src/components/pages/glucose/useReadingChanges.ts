import { type GlucoseEntry, glucoseEndpoints, type GlucoseRecord, readingsOfDay } from '@/api/glucose'
import { glucoseText, manualEntry, valueText } from '@/api/glucoseRules'
import { formatToDay, getServerTimeStamp } from '@/common/dateFormat'
import { events } from '@/common/events'
import type { UserId } from '@/common/ids'
import { post, postNew } from '@/common/request'
import { getUserId } from '@/common/storage'
import type { useDraft } from '@/mixin/useDraft'
import { type NewRecord, useRecordChanges } from '@/mixin/useRecordChanges'

/**
 * Enters, edits and deletes glucose readings so that a lost answer does no harm. Call it in setup. A form for a new
 * reading passes its draft.
 */
export function useReadingChanges(draft?: ReturnType<typeof useDraft>) {
  const changes = useRecordChanges(() => events.emit('GLUCOSE_ADD_SUCCESS', {}), draft)

  const newReading: NewRecord<GlucoseEntry, GlucoseRecord> = {
    send: (entry) => postNew(glucoseEndpoints.InputSugarData, entry),
    async find(sent) {
      const value = glucoseText(sent.sugar === 'null' ? sent.remark : sent.sugar)
      const likely = (await fetchDay(getUserId(), sent.sugarTime)).filter(
        (reading) =>
          reading.dataSource === manualEntry
          && glucoseText(valueText(reading)) === value
          && getServerTimeStamp(reading.xtsjm) === getServerTimeStamp(sent.sugarTime),
      )
      const isSame = ({ sugarImg }: GlucoseRecord) => sugarImg === sent.sugarImg
      return [...likely.filter(isSame), ...likely.filter((reading) => !isSame(reading))]
    },
    idOf: ({ xtbh }) => xtbh,
    withdraw: ({ xtbh }) => postNew(glucoseEndpoints.delSugarInfo, { xtbh }),
  }

  return {
    enter: (entry: GlucoseEntry) => changes.enter(entry, newReading),
    lookBack: () => changes.lookBack(newReading),
    /** Ends with the server's answer. */
    edit: (reading: GlucoseRecord) => changes.change(() => post(glucoseEndpoints.UpdateGlucoseData, reading)),
    remove: ({ xtbh, yhbh, xtsjm }: GlucoseRecord) =>
      changes.remove(
        () => postNew(glucoseEndpoints.delSugarInfo, { xtbh }),
        async () =>
          !getServerTimeStamp(xtsjm) || (await fetchDay(yhbh, xtsjm)).some((reading) => reading.xtbh === xtbh),
      ),
  }
}

const fetchDay = (user: UserId, time: string): Promise<GlucoseRecord[]> =>
  post(glucoseEndpoints.BloodsugarList, readingsOfDay(user, formatToDay(time), 100))
