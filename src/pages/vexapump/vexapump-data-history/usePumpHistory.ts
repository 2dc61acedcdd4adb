import { computed, ref, shallowRef } from 'vue'
import type { PumpRecord } from '@/api/vexaPump'
import { getCurrentDay } from '@/common/dateFormat'
import { onEvent } from '@/common/events'
import * as loading from '@/common/loading'
import { post } from '@/common/request'
import { getItem, setItem } from '@/common/storage'
import * as toast from '@/common/toast'
import { readHistory, replaceHistory } from '@/common/vexapumpUtil'
import type { PumpHistoryType } from '@/components/common/pump/pumpHistories'
import { tellOutcome, usePumpLink } from '@/components/pages/vexapump/usePumpLink'
import { useAction } from '@/mixin/useAction'
import { useLoaded } from '@/mixin/useLoaded'
import type { PumpAddress } from '@/nativeplugins/vexaPumpPlugin'
import { historyKinds, removeArrDuplicate, timeSortDesc } from './historyKinds'

/** One of the pump's histories, as kept on the phone. `refresh` reads it from the pump and sends it to the server. */
export function usePumpHistory(type: PumpHistoryType, number: string, pump: PumpAddress) {
  const kind = historyKinds[type]
  const link = usePumpLink()
  const stored = useLoaded(async () => timeSortDesc(await readHistory<PumpRecord>(kind.table)))
  /** What was read since the screen has opened. */
  const fresh = shallowRef<readonly PumpRecord[]>()
  const records = computed(() => fresh.value ?? stored.data ?? [])
  const updateTime = ref(String(getItem(kind.updateTimeKey)))

  const [refresh, isReading] = useAction(async () => {
    if (!(await link.isReady(pump))) return
    const frames = await loading.show(kind.loadingText, link.open(pump)(kind.command))
    if (!frames.length) return toast.show('无记录')
    const read = inOrder(frames.map(kind.readRecord))
    await keep(read)
    await loading.show('上传中', upload(read))
  })

  /** Newest first. Equal totals of a day are one record, but two equal boluses of one minute were two doses. */
  function inOrder(read: readonly PumpRecord[]): PumpRecord[] {
    const newestFirst = timeSortDesc(read)
    const isOfDays = type === 'HISTORY_TYPE_DAY_TOTAL' || type === 'HISTORY_TYPE_BASE_RATE'
    return isOfDays ? removeArrDuplicate(newestFirst, 'time', 'dosage') : newestFirst
  }

  async function keep(read: readonly PumpRecord[]): Promise<void> {
    fresh.value = read
    const rows = [...read].sort((one, other) => one.number - other.number)
    updateTime.value = getCurrentDay('yyyy-MM-dd hh:mm')
    try {
      await replaceHistory(kind.table, rows)
      setItem(kind.updateTimeKey, updateTime.value) // only once the rows of this time are kept
    } catch (error) {
      console.error('replaceHistory', error)
    }
  }

  async function upload(data: readonly PumpRecord[]): Promise<void> {
    const sent = { number, updateTime: updateTime.value, data }
    try {
      await post(kind.endpoint, sent)
      toast.show('同步成功')
    } catch (failure) {
      tellOutcome('同步失败', failure)
    }
  }

  onEvent('LoginOut', () => {
    fresh.value = undefined
  })

  return {
    stored,
    records,
    updateTime: computed(() => (records.value.length ? updateTime.value : '')),
    refresh,
    isReading,
  }
}
