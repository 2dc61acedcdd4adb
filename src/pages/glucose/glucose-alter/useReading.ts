import { computed } from 'vue'
import { glucoseEndpoints, type GlucoseRecord } from '@/api/glucose'
import { factorsOf, noRemark, outOfRange } from '@/api/glucoseRules'
import { umaAppIndexEvent } from '@/common/analytics/eventTables'
import { events } from '@/common/events'
import { keepUntouched } from '@/common/keepUntouched'
import * as loading from '@/common/loading'
import { getNew } from '@/common/request'
import { getRoleName } from '@/common/storage'
import * as toast from '@/common/toast'
import { useReadingChanges } from '@/components/pages/glucose/useReadingChanges'
import { useAction } from '@/mixin/useAction'
import { useEditedRecord } from '@/mixin/useEditedRecord'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen } from '@/platform/page'

/** What one can change of a reading, beside all that the server has of it. */
const formOf = (reading: GlucoseRecord) => ({
  reading,
  period: reading.xgsjd,
  /** One by one: the patient and his counselor may each mark some. */
  factors: factorsOf(reading.bzImg),
  remark: reading.xtbz === noRemark ? '' : (reading.xtbz ?? ''),
  belong: reading.belong,
})
type ReadingForm = ReturnType<typeof formOf>

const editedOf = ({ reading, period, factors, remark, belong }: ReadingForm): GlucoseRecord => ({
  ...reading,
  xgsjd: period,
  bzImg: [...factors].sort().join(','),
  xtbz: remark,
  belong,
})

/** The server judges a value by its period: the mark that came with it says nothing of another one. */
const isJudged = ({ reading, period }: ReadingForm) => period === reading.xgsjd || !!outOfRange(reading)

/** The reading without a mark that may be wrong by now. */
export const judge = (form: ReadingForm): GlucoseRecord =>
  isJudged(form) ? form.reading : { ...form.reading, xtgd: '' }

/** One reading, always fetched anew, with what one can do with it. */
export function useReading(xtbh: number | string | undefined) {
  const { record: form, save: saveChanges } = useEditedRecord(load, { read: formOf, freeTexts: ['remark'] })
  const changes = useReadingChanges()
  const screen = useScreen()

  async function load(): Promise<GlucoseRecord | null | undefined> {
    if (!xtbh) return undefined
    const reading = await getNew(glucoseEndpoints.getSugarInfo, { xtbh })
    if (!form.data) trigger(umaAppIndexEvent.event_home_menu_glucose_datalist_detail, { role: getRoleName() })
    return reading.xtbh ? { ...reading, belong: reading.belong || '本人' } : null
  }

  const [save, isSaving] = useAction(async () => {
    trigger(umaAppIndexEvent.event_home_menu_glucose_datalist_detail_update, { role: getRoleName() })
    const saving = saveChanges(async (written, stored) => {
      const edited = keepUntouched({ written: editedOf(written), untouched: editedOf(formOf(stored)), stored })
      const isConfirmed = await changes.edit(edited)
      return { isConfirmed, current: isJudged(written) ? edited : judgedAnew(edited) }
    })
    const { isConfirmed, current } = await loading.show('保存中', saving)
    if (isConfirmed) toast.show('保存成功')
    screen.close()
    events.emit('updateGlucoseData', await current)
  })

  const [remove, isRemoving] = useAction(async () => {
    const removed = form.data?.reading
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

  return { form, save, remove, isBusy: computed(() => isSaving.value || isRemoving.value) }
}

/** A reading whose new mark does not come has none: the former one would be wrong. */
async function judgedAnew(edited: GlucoseRecord): Promise<GlucoseRecord> {
  try {
    return await getNew(glucoseEndpoints.getSugarInfo, { xtbh: edited.xtbh })
  } catch {
    return { ...edited, xtgd: '', isCrisis: false }
  }
}
