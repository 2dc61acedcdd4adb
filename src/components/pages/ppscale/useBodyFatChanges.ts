import { type BodyFatEntry, bodyFatEndpoints, type BodyFatRecord } from '@/api/bodyFat'
import { getServerTimeStamp } from '@/common/dateFormat'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { post } from '@/common/request'
import { getbbsUserId } from '@/common/storage'
import * as toast from '@/common/toast'
import { findInPages } from '@/mixin/findInPages'
import type { useDraft } from '@/mixin/useDraft'
import { type NewRecord, useRecordChanges } from '@/mixin/useRecordChanges'
import { pause } from '@/platform/pause'

const pageSize = 50
const idOf = ({ id }: BodyFatRecord) => id
/** The notice stays long enough to be read. */
const noticeMs = 1000

/**
 * Saves and deletes the user's own weighings so that a lost answer does no harm. Call it in setup. The screen of a new
 * weighing passes its draft.
 */
export function useBodyFatChanges(draft?: ReturnType<typeof useDraft>) {
  const saving = useRecordChanges(() => events.emit('SAVE_PPSCALE_DATA_SUCCESS', {}), draft)
  const removal = useRecordChanges(() => events.emit('DELETE_PPSCALE_DATA_SUCCESS', {}))

  const newRecord: NewRecord<BodyFatEntry, BodyFatRecord> = {
    send: (entry) => post(bodyFatEndpoints.syncData, entry),
    find({ time, ppWeightKg }) {
      const at = getServerTimeStamp(time)
      return findInPages(
        (page) => post(bodyFatEndpoints.getBodyFatData, { bbsid: getbbsUserId(), page, size: pageSize }),
        {
          isIt: (record) => getServerTimeStamp(record.time) === at && Number(record.ppWeightKg) === Number(ppWeightKg),
          idOf,
          isPast: (record) => getServerTimeStamp(record.time) < at,
        },
      )
    },
    idOf,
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
