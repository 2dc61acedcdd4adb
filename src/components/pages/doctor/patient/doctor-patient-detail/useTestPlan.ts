/*
 * Loads a patient's weekly test plan, shows it as a table whose tests can be toggled, and saves
 * it. `useWeekPlan` holds the edits; on saving it writes each changed test into a plan through
 * `planTest` and then hands that plan to the sender here. After saving, an event goes out and the
 * patient gets a card in the chat.
 */
import { computed } from 'vue'
import type { TransferPatientInfo } from '@/api/patientInfo'
import { sugarPlanEndpoints, type WeeklyTestPlan } from '@/api/sugarPlan'
import { umaAppDoctorEvent } from '@/common/analytics/eventTables'
import { untilAccepted } from '@/common/chatAnswers'
import { SendCard } from '@/common/chatClient'
import { chatMessageType } from '@/common/chatTypes'
import { withQuery } from '@/common/endpoint'
import { events } from '@/common/events'
import { RequestFailure } from '@/common/failure'
import { type BbsuserId, numeric } from '@/common/ids'
import * as loading from '@/common/loading'
import { getNew, postNew } from '@/common/request'
import * as toast from '@/common/toast'
import { planTable } from '@/components/common/glucose/plannedPeriods'
import { useAction } from '@/mixin/useAction'
import { useRecordChanges } from '@/mixin/useRecordChanges'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useWeekPlan } from './useWeekPlan'

declare module '@/common/events' {
  interface AppEvents {
    /** A patient's weekly test plan was saved. */
    SCHEME_SUCCESS: NoPayload
  }
}

/** When a patient is to test in a week. Saving it tells the patient in the chat. */
export function useTestPlan({ UserId, BbsuserId }: TransferPatientInfo) {
  async function load(): Promise<WeeklyTestPlan> {
    const plan = await getNew(sugarPlanEndpoints.WeekSuggest, { yhbh: UserId, bbsid: BbsuserId })
    // `table` is declared further down. The await above lets `useWeekPlan` return first, even if
    // it calls `load` at once. A plan without days is accepted while the table is empty, but
    // refused once days are shown.
    if (table.value.days.length && !plan[1].length)
      throw new RequestFailure('unsent', 'The plan has not come', { text: '方案读取失败，没有保存' })
    return plan
  }
  const { card, table, toggle: clickBloodTestStatusItem, save } = useWeekPlan(load, planTable, planTest)
  const changes = useRecordChanges(() => events.emit('SCHEME_SUCCESS', {}))

  // Counts the planned tests over all days: [true, false] and [true, true] give 3.
  const planTime = computed(() => table.value.days.flatMap(({ planned }) => planned).filter(Boolean).length)

  const [saveProgramme, isSaving] = useAction(async () => {
    if (!table.value.days.length) return toast.show('没有可以保存的方案')
    trigger(umaAppDoctorEvent.patient_detail_setWeekSuggest)
    // Only the days are posted. The titles serve to find a test's name in `planTest`.
    const send = ([, days]: WeeklyTestPlan) =>
      changes.change(() => postNew(withQuery(sugarPlanEndpoints.SetWeekSuggest, { bbsid: BbsuserId }), days))
    await loading.show('保存中', save(send))
    toast.show('保存成功')
    events.emit('SCHEME_SUCCESS', {})
    void tellPatient(BbsuserId) // may take long; the next change can be saved meanwhile
  })

  return { card, table, planTime, clickBloodTestStatusItem, saveProgramme, isSaving }
}

/** A day may have its times in another order than the titles, and some may be missing. */
function planTest([titles, days]: WeeklyTestPlan, day: number, time: number, isPlanned: boolean): void {
  // `time` is a place among the titles, so the day's entry is sought by name. With titles A and B
  // and a day that has only B, time 0 adds A at the end.
  const [TimeLimitName, limits] = [titles[time]?.TimeLimitName, days[day]?.TimeLimits]
  if (TimeLimitName === undefined || !limits) return
  const known = limits.find((limit) => limit.TimeLimitName === TimeLimitName)
  if (known) known.Value = isPlanned
  else limits.push({ TimeLimitName, Value: isPlanned })
}

async function tellPatient(BbsuserId: BbsuserId): Promise<void> {
  const notice = { Title: '控糖方案', ExtraId: 1, Describe: '您有新的控糖方案,请注意查看' }
  // The plan is already saved and the caller does not wait, so a failure ends here in a toast
  // instead of an unhandled rejection.
  try {
    const card = { ...notice, Type: chatMessageType.glucoseProgramme }
    await untilAccepted(() => SendCard([numeric(BbsuserId)], [card]))
  } catch (error) {
    console.warn('The patient was not told of the plan', error)
    toast.show('方案已保存，但患者未收到提醒')
  }
}
