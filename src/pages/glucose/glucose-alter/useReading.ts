import { computed, ref } from 'vue'
import { glucoseEndpoints, type GlucoseRecord } from '@/api/glucose'
import { isOutOfRange } from '@/api/glucoseRules'
import { umaAppIndexEvent } from '@/common/analytics/eventTables'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { getNew, post, postNew } from '@/common/request'
import { getRoleName } from '@/common/storage'
import { useAction } from '@/mixin/useAction'
import { useCloseScreen } from '@/mixin/useCloseScreen'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { showModal, showToast } from '@/platform/dialogs'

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
  const { close } = useCloseScreen()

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
    const answer = post(glucoseEndpoints.UpdateGlucoseData, edited)
    trigger(umaAppIndexEvent.event_home_menu_glucose_datalist_detail_update, { role: getRoleName() })
    if (await answer) showToast('保存成功')
    await close()
    events.emit('updateGlucoseData', edited)

    // The server judges a value by its period, and the lists should not go on with the mark of the former one.
    if (edited.xgsjd !== fetched.value.xgsjd) {
      events.emit('updateGlucoseData', await getNew(glucoseEndpoints.getSugarInfo, { xtbh: edited.xtbh }))
    }
  })

  const [remove, isRemoving] = useAction(async () => {
    if (!(await showModal({ title: '', content: '删除后无法恢复,确认要删除吗', confirmText: '确认' }))) return
    loading.show()
    await postNew(glucoseEndpoints.delSugarInfo, { xtbh: reading.value.xtbh })
    await close()
    events.emit('deleteGlucoseData', reading.value)
  })

  void load()
  return {
    reading,
    status,
    load,
    save,
    remove,
    /** What a meter showed in place of a value stands in the remark. */
    isRemarkFixed: computed(() => isOutOfRange(fetched.value.xtbz)),
    isBusy: computed(() => isSaving.value || isRemoving.value),
  }
}
