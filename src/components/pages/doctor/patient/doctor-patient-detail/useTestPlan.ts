import { computed } from 'vue'
import type { TransferPatientInfo } from '@/api/patientInfo'
import { sugarPlanEndpoints, type WeeklyTestPlan } from '@/api/sugarPlan'
import { umaAppDoctorEvent } from '@/common/analytics/eventTables'
import { untilAccepted } from '@/common/chatAnswers'
import { SendCard } from '@/common/chatClient'
import { chatMessageType } from '@/common/chatTypes'
import { withQuery } from '@/common/endpoint'
import { events } from '@/common/events'
import { type BbsuserId, numeric } from '@/common/ids'
import * as loading from '@/common/loading'
import { getNew, postNew } from '@/common/request'
import { checkEmpty } from '@/common/storage'
import * as toast from '@/common/toast'
import { useAction } from '@/mixin/useAction'
import { useLoaded } from '@/mixin/useLoaded'
import { useRecordChanges } from '@/mixin/useRecordChanges'
import { trigger } from '@/nativeplugins/dataEventPlugin'

declare module '@/common/events' {
  interface AppEvents {
    /** A patient's weekly test plan was saved. */
    SCHEME_SUCCESS: NoPayload
  }
}

/** When a patient is to test in a week. Saving it tells the patient in the chat. */
export function useTestPlan({ UserId, BbsuserId }: TransferPatientInfo) {
  const card = useLoaded(
    async (): Promise<{ titles: WeeklyTestPlan[0]; schemes: WeeklyTestPlan[1] } | null> => {
      if (checkEmpty(BbsuserId)) return null
      const query = { yhbh: UserId, bbsid: BbsuserId }
      const [titles, schemes] = await getNew(sugarPlanEndpoints.WeekSuggest, query)
      return { titles, schemes }
    },
    { editable: true },
  )
  const changes = useRecordChanges(() => events.emit('SCHEME_SUCCESS', {}))

  const times = computed(() => card.data?.titles.map(({ TimeLimitName }) => TimeLimitName) ?? [])
  const days = computed(() =>
    (card.data?.schemes ?? []).map(({ WeekName, TimeLimits }) => ({
      name: WeekName,
      planned: TimeLimits.map(({ Value }) => !!Value),
    })),
  )
  const planTime = computed(() => days.value.flatMap(({ planned }) => planned).filter(Boolean).length)

  function clickBloodTestStatusItem(day: number, time: number): void {
    const cell = card.data?.schemes[day]?.TimeLimits[time]
    if (cell) cell.Value = !cell.Value
  }

  const [saveProgramme, isSaving] = useAction(async () => {
    if (!card.data) return
    const { schemes } = card.data
    if (!schemes.length) return toast.show('没有可以保存的方案')
    trigger(umaAppDoctorEvent.patient_detail_setWeekSuggest)
    await loading.show(
      '保存中',
      changes.change(() => postNew(withQuery(sugarPlanEndpoints.SetWeekSuggest, { bbsid: BbsuserId }), schemes)),
    )
    toast.show('保存成功')
    events.emit('SCHEME_SUCCESS', {})
    void tellPatient(BbsuserId) // may take long; meanwhile the next change can be saved
  })

  return { card, times, days, planTime, clickBloodTestStatusItem, saveProgramme, isSaving }
}

async function tellPatient(BbsuserId: BbsuserId): Promise<void> {
  const notice = { Title: '控糖方案', ExtraId: 1, Describe: '您有新的控糖方案,请注意查看' }
  try {
    const card = { ...notice, Type: chatMessageType.glucoseProgramme }
    await untilAccepted(() => SendCard([numeric(BbsuserId)], [card]))
  } catch (error) {
    console.warn('The patient was not told of the plan', error)
    toast.show('方案已保存，但患者未收到提醒')
  }
}
