import { computed, ref } from 'vue'
import { glucoseEndpoints, type GlucoseRecord } from '@/api/glucose'
import { isOutOfRange, outOfRange } from '@/api/glucoseRules'
import { umaAppIndexEvent } from '@/common/analytics/eventTables'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { getNew } from '@/common/request'
import { getRoleName } from '@/common/storage'
import { useReadingChanges } from '@/components/pages/glucose/useReadingChanges'
import { useAction } from '@/mixin/useAction'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { showToast } from '@/platform/dialogs'
import { useScreen } from '@/platform/page'

/** What the screen holds until its reading is there. */
const emptyReading: GlucoseRecord = {
  xtbh: 0,
  yhbh: 0,
  xtsz: 0,
  xtdw: 'mmol/l',
  xtsjm: '',
  xgsjd: '',
  xtgd: '',
  isCrisis: false,
  xtbz: '',
  bzImg: null,
  dataSource: 0,
  belong: '',
  sbbh: '',
  tbsj: '',
  sugarImg: '',
}

/** One reading, always fetched anew, with what one can do with it. */
export function useReading(xtbh: number | string | undefined) {
  const reading = ref(emptyReading)
  /** As the server has it. */
  const fetched = ref(emptyReading)
  const status = ref<'loading' | 'failed' | 'ready'>('loading')
  const changes = useReadingChanges()
  const screen = useScreen()

  /** The server judges a value by its period: the mark that was fetched says nothing of another one. */
  const isJudged = computed(() => reading.value.xgsjd === fetched.value.xgsjd || !!outOfRange(fetched.value))

  async function load(): Promise<void> {
    status.value = 'loading'
    try {
      if (!xtbh) throw new Error('The address names no reading')
      loading.show()
      fetched.value = await getNew(glucoseEndpoints.getSugarInfo, { xtbh })
      reading.value = { ...fetched.value, belong: fetched.value.belong || '本人' }
      status.value = 'ready'
    } catch (failure) {
      console.log('No reading could be fetched', failure)
      status.value = 'failed'
    }
    trigger(umaAppIndexEvent.event_home_menu_glucose_datalist_detail, { role: getRoleName() })
  }

  const [save, isSaving] = useAction(async () => {
    const edited = { ...reading.value }
    loading.show('保存中')
    const answer = changes.edit(edited)
    trigger(umaAppIndexEvent.event_home_menu_glucose_datalist_detail_update, { role: getRoleName() })
    if (await answer) showToast('保存成功')

    const stored = isJudged.value ? edited : judgedAnew(edited)
    screen.close()
    events.emit('updateGlucoseData', await stored)
  })

  const [remove, isRemoving] = useAction(async () => {
    if (!(await screen.showModal({ title: '', content: '删除后无法恢复,确认要删除吗', confirmText: '确认' }))) return
    loading.show()
    await changes.remove(reading.value)
    screen.close()
    events.emit('deleteGlucoseData', reading.value)
  })

  void load()
  return {
    reading,
    status,
    load,
    save,
    remove,
    /** The same without a mark that may be wrong by now. */
    judged: computed(() => (isJudged.value ? reading.value : { ...reading.value, xtgd: '' as const })),
    /** What a meter showed in place of a value stands in the remark. */
    isRemarkFixed: computed(() => isOutOfRange(fetched.value.xtbz)),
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
