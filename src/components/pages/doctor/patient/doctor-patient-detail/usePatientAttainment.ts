import { glucoseEndpoints, glucoseNews } from '@/api/glucose'
import { onEvent } from '@/common/events'
import { getNew } from '@/common/request'
import { useLoaded } from '@/mixin/useLoaded'
import { doctorPatientDetailMixin, loadingOption } from './doctorPatientDetailMixin'

/** How well the patient's readings meet the targets, for a card that shows it. */
export function usePatientAttainment(emit: Parameters<typeof doctorPatientDetailMixin>[0]) {
  const { card, patient, start } = doctorPatientDetailMixin(emit, async ({ UserId }) => {
    const answer = await getNew(glucoseEndpoints.PatientReport, { UserID: UserId, yhbh: UserId }, loadingOption)
    return answer.Table1[0] ? answer : null
  })
  const rank = useLoaded((yhbh) => getNew(glucoseEndpoints.PatientRanking, { UserID: yhbh, yhbh }, loadingOption), {
    of: () => patient.value?.UserId,
  })

  function reload(): void {
    void card.reload()
    void rank.reload()
  }
  onEvent(glucoseNews, reload)

  return { card, patient, start, rank }
}
