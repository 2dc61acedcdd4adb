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

/** What the user can change of a reading, and the reading as the server has it. */
const formOf = (reading: GlucoseRecord) => ({
  reading,
  period: reading.xgsjd,
  /** A list, not one text: what the patient and the counselor have marked is merged one by one. */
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

/** The server judges a value by its period. Its mark says nothing about the value in another period. */
const isJudged = ({ reading, period }: ReadingForm) => period === reading.xgsjd || !!outOfRange(reading)

/** The reading, without the server's mark if that may be wrong for the chosen period. */
export const judge = (form: ReadingForm): GlucoseRecord =>
  isJudged(form) ? form.reading : { ...form.reading, xtgd: '' }

/** One reading, always fetched anew, and how to save or delete it. */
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

/** The changed reading with the server's new mark. If that does not arrive, it has none: the old one may be wrong. */
async function judgedAnew(edited: GlucoseRecord): Promise<GlucoseRecord> {
  try {
    return await getNew(glucoseEndpoints.getSugarInfo, { xtbh: edited.xtbh })
  } catch {
    return { ...edited, xtgd: '', isCrisis: false }
  }
}
