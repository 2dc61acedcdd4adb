import { computed, reactive } from 'vue'
import { bodyLimits } from '@/api/bodyLimits'
import {
  bodyMonitorEndpoints,
  type BodyMonitorItem,
  type BodyMonitorRecord,
  type NewBodyMonitorValue,
} from '@/api/bodyMonitor'
import { getServerTimeStamp } from '@/common/dateFormat'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { getNew, postNew } from '@/common/request'
import { getbbsUserId } from '@/common/storage'
import * as toast from '@/common/toast'
import { useForm } from '@/components/common/form/useForm'
import { useAction } from '@/mixin/useAction'
import { useDraft } from '@/mixin/useDraft'
import { useRecordChanges } from '@/mixin/useRecordChanges'
import { useScreen } from '@/platform/page'
import { pause } from '@/platform/pause'

const monitorKinds = [
  { item: 1, name: '糖化血红蛋白', placeholder: '请输入糖化血红蛋白值', limits: bodyLimits.glycatedPercent },
  { item: 2, name: '尿微量白蛋白', placeholder: '请输入尿微量白蛋白', limits: bodyLimits.urineAlbumin },
] as const

const closesAfterMs = 500

/** A new laboratory value; each kind keeps what was typed for it. */
export function useMonitorForm() {
  const screen = useScreen()
  const patbbsid = getbbsUserId()
  const form = reactive({
    item: undefined as BodyMonitorItem | undefined,
    1: { value: '', time: '' },
    2: { value: '', time: '' },
  })
  const draft = useDraft('laboratory value', form)
  const changes = useRecordChanges(() => events.emit('BODY_PHYSICAL_SAVE_SUCCESS', {}), draft)
  const kind = computed(() => monitorKinds.find(({ item }) => item === form.item))
  const entry = computed(() => form.item && form[form.item])

  const [chooseKind] = useAction(async () => {
    const chosen = await screen.showActionSheet({ items: monitorKinds.map(({ name }) => name) })
    form.item = monitorKinds[chosen]?.item
  })

  const { faults, check } = useForm({
    kind: () => !kind.value && '请选择数据类型',
    value: () => entry.value && !(entry.value.value && Number(entry.value.value) >= 0) && `请填写${kind.value?.name}值`,
    time: () => entry.value && !entry.value.time && `请选择${kind.value?.name}时间`,
  })

  const newRecord = {
    send: (record: NewBodyMonitorValue) => postNew(bodyMonitorEndpoints.createBodyMonitorData, record),
    async find({ monitorItemId, monitorVal, monitorDate }: NewBodyMonitorValue) {
      const latest = { patbbsid, page: 1, size: 50, start: '', end: '' }
      const records = await getNew(bodyMonitorEndpoints.getBodyMonitorData, latest)
      return records.filter(
        (record) =>
          Number(record.monitorItemId) === monitorItemId
          && Number(record.monitorVal) === monitorVal
          && getServerTimeStamp(record.monitorDate) === getServerTimeStamp(monitorDate),
      )
    },
    idOf: ({ nid }: BodyMonitorRecord) => nid,
    withdraw: ({ nid }: BodyMonitorRecord) => postNew(bodyMonitorEndpoints.delBodyMonitorData, { nid }),
  }

  void changes.lookBack(newRecord)

  const [save, isSaving] = useAction(async () => {
    if (!check() || !kind.value || !entry.value) return
    const { value, time } = entry.value
    const record = { monitorItemId: kind.value.item, monitorVal: Number(value), monitorDate: time }
    await loading.show('保存中', changes.enter(record, newRecord))
    draft.discard()
    toast.show('保存成功')
    events.emit('BODY_PHYSICAL_SAVE_SUCCESS', {})
    await pause(closesAfterMs)
    screen.close()
  })

  return { kind, entry, draft, chooseKind, faults, save, isSaving }
}
