import { computed, shallowRef } from 'vue'
import { glucoseEndpoints, type GlucoseRecord } from '@/api/glucose'
import { isOutOfRange, outOfRange } from '@/api/glucoseRules'
import { umaAppIndexEvent } from '@/common/analytics/eventTables'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { getNew } from '@/common/request'
import { getRoleName } from '@/common/storage'
import * as toast from '@/common/toast'
import { useReadingChanges } from '@/components/pages/glucose/useReadingChanges'
import { useAction } from '@/mixin/useAction'
import { useLoaded } from '@/mixin/useLoaded'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen } from '@/platform/page'

/** One reading, always fetched anew, with what one can do with it. */
export function useReading(xtbh: number | string | undefined) {
  /** As the server has it. */
  const fetched = shallowRef<GlucoseRecord>()
  const reading = useLoaded(load, { editable: true })
  const changes = useReadingChanges()
  const screen = useScreen()

  /** The server judges a value by its period: the mark that was fetched says nothing of another one. */
  const isJudged = computed(
    () => reading.data?.xgsjd === fetched.value?.xgsjd || !!(fetched.value && outOfRange(fetched.value)),
  )

  async function load(): Promise<GlucoseRecord | undefined> {
    if (!xtbh) return undefined
    const answer = await loading.show('加载中..', getNew(glucoseEndpoints.getSugarInfo, { xtbh }))
    trigger(umaAppIndexEvent.event_home_menu_glucose_datalist_detail, { role: getRoleName() })
    fetched.value = answer
    return { ...answer, belong: answer.belong || '本人' }
  }

  const [save, isSaving] = useAction(async () => {
    if (!reading.data) return
    const edited = { ...reading.data }
    const answer = loading.show('保存中', changes.edit(edited))
    trigger(umaAppIndexEvent.event_home_menu_glucose_datalist_detail_update, { role: getRoleName() })
    if (await answer) toast.show('保存成功')

    const stored = isJudged.value ? edited : judgedAnew(edited)
    screen.close()
    events.emit('updateGlucoseData', await stored)
  })

  const [remove, isRemoving] = useAction(async () => {
    const removed = reading.data
    if (
      !removed
      || !(await screen.showModal({
        title: '',
        content: '删除后无法恢复,确认要删除吗',
        confirmText: '确认',
        danger: true,
      }))
    )
      return
    await loading.show('加载中..', changes.remove(removed))
    toast.show('删除成功')
    screen.close()
    events.emit('deleteGlucoseData', removed)
  })

  return {
    reading,
    save,
    remove,
    /** The same without a mark that may be wrong by now. */
    judge: (shown: GlucoseRecord): GlucoseRecord => (isJudged.value ? shown : { ...shown, xtgd: '' }),
    /** What a meter showed in place of a value stands in the remark. */
    isRemarkFixed: computed(() => isOutOfRange(fetched.value?.xtbz)),
    isBusy: computed(() => isSaving.value || isRemoving.value),
  }
}

/** A reading whose new mark does not come has none: the former one would be wrong. */
async function judgedAnew(edited: GlucoseRecord): Promise<GlucoseRecord> {
  try {
    return await getNew(glucoseEndpoints.getSugarInfo, { xtbh: edited.xtbh })
  } catch {
    return { ...edited, xtgd: '', isCrisis: false }
  }
}
