import { type BodyFatEntry, bodyFatEndpoints, type BodyFatRecord } from '@/api/bodyFat'
import { getTimeStamp } from '@/common/dateFormat'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { post } from '@/common/request'
import { getbbsUserId } from '@/common/storage'
import * as toast from '@/common/toast'
import type { useDraft } from '@/mixin/useDraft'
import { type NewRecord, useRecordChanges } from '@/mixin/useRecordChanges'
import { pause } from '@/platform/pause'

const pageSize = 50
/** Long enough to read that the measurement is done. */
const noticeMs = 1000

/** Saves and deletes the user's own weighings so that a lost answer does no harm. In setup, with the draft of a new one. */
export function useBodyFatChanges(draft?: ReturnType<typeof useDraft>) {
  const saving = useRecordChanges(() => events.emit('SAVE_PPSCALE_DATA_SUCCESS', {}), draft)
  const removal = useRecordChanges(() => events.emit('DELETE_PPSCALE_DATA_SUCCESS', {}))

  const newRecord: NewRecord<BodyFatEntry, BodyFatRecord> = {
    send: (entry) => post(bodyFatEndpoints.syncData, entry),
    async find({ time, ppWeightKg }) {
      let lastId: number | undefined
      for (let page = 1; ; page++) {
        const records = await post(bodyFatEndpoints.getBodyFatData, { bbsid: getbbsUserId(), page, size: pageSize })
        const found = records.filter(
          (record) =>
            getTimeStamp(record.time) === getTimeStamp(time) && Number(record.ppWeightKg) === Number(ppWeightKg),
        )
        const oldest = records.at(-1)
        // Some servers send the last page for ever.
        const isEnd = !oldest || records.length < pageSize || oldest.id === lastId
        if (found.length || isEnd || getTimeStamp(oldest.time) < getTimeStamp(time)) return found
        lastId = oldest.id
      }
    },
    idOf: ({ id }) => id,
    withdraw: ({ id }) => post(bodyFatEndpoints.removePpScaleData, { id }),
  }

  void saving.lookBack(newRecord)

  return {
    /** Goes on when the screen has closed, but never for another user. */
    async save(notice: string, entry: BodyFatEntry): Promise<void> {
      await loading.show(notice, Promise.all([saving.enter(entry, newRecord), pause(noticeMs)]))
      toast.show('保存成功')
      events.emit('SAVE_PPSCALE_DATA_SUCCESS', {})
    },
    remove: (id: number): Promise<void> =>
      removal.remove(
        () => post(bodyFatEndpoints.removePpScaleData, { id }),
        async () => !!(await post(bodyFatEndpoints.getBodyFatDetail, { id })),
      ),
  }
}
