/*
 * Holds the form for one blood pressure reading and saves it. With a record the form comes from
 * `useEditedForm` and is saved as an edit; without one it starts empty, is kept as a draft and is
 * saved as a new entry. `save` checks first, then waits for the server, and only after success
 * discards the draft, tells listeners to refresh and closes the screen. A failure before that
 * leaves form and draft as they are.
 */
import { reactive } from 'vue'
import { type BloodPressureEntry, bloodPressureEndpoints, type BloodPressureRecord } from '@/api/bloodPressure'
import { pressuresFault } from '@/api/bodyLimits'
import { umaPatientEvent } from '@/common/analytics/eventTables'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { getNew } from '@/common/request'
import * as toast from '@/common/toast'
import { formOf } from '@/components/common/bloodPressure/pressureForm'
import { useForm } from '@/components/common/form/useForm'
import { usePressureChanges } from '@/components/pages/bloodPressure/usePressureChanges'
import { useAction } from '@/mixin/useAction'
import { hourMs, useDraft } from '@/mixin/useDraft'
import { useEditedForm } from '@/mixin/useEditedRecord'
import { useLoaded } from '@/mixin/useLoaded'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen } from '@/platform/page'

/** A new reading, or a known one that is corrected. */
export function usePressureEntry(record?: BloodPressureRecord) {
  const wholes = ({ high, low }: BloodPressureEntry) => ({ pressure: `血压 ${high}/${low} mmHg` })
  // `changes` is declared further down, so this callback may run only after setup has passed that
  // line; an earlier call would throw.
  const edited =
    record && useEditedForm(record, (known) => changes.find(known), { read: formOf, freeTexts: ['remark'], wholes })
  const form = edited?.form ?? reactive(formOf())
  const draft = record ? undefined : useDraft('blood pressure', form, { keptForMs: hourMs })
  const changes = usePressureChanges(draft)
  const screen = useScreen()
  const latest = useLoaded(
    async () => {
      // Only the first page is searched, so an own reading further back counts as none and gives
      // null.
      const readings = await getNew(bloodPressureEndpoints.listBloodPressures, { page: 1 })
      return readings.find(({ selfPressure }) => selfPressure) ?? null
    },
    { auto: !record },
  )

  const { faults, check } = useForm({
    pressureTime: () => !form.pressureTime && '请选择日期',
    high: () => form.high === undefined && '请输入收缩压',
    // Needs the upper value too, as both are judged together; for a correction the values already
    // on record are passed along.
    low: () =>
      form.low === undefined ? '请输入舒张压' : pressuresFault([form.high, form.low], [record?.high, record?.low]),
    heartRate: () => form.heartRate === undefined && '请输入心率',
  })

  const [save, isSaving] = useAction(async () => {
    if (!check()) return
    trigger(record ? umaPatientEvent.clickPatientEditBloodpressure : umaPatientEvent.clickPatientAddBloodpressure)
    // The form's values are spread last and win, while fields the form does not have keep what is
    // stored.
    const correct = (pressure: BloodPressureEntry, stored: BloodPressureRecord) =>
      changes.edit({ ...stored, ...pressure })
    await loading.show('保存中', edited ? edited.save(correct, { check }) : changes.enter({ ...form }))
    draft?.discard()
    events.emit('refreshBloodpressure', {})
    toast.show(record ? '修改成功' : '新增成功')
    screen.close()
  })

  return { form, draft, latest, faults, save, isSaving }
}
