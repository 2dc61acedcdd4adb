/*
 * Loads a patient's report and ranking as two separate records. A glucose event reloads both, and
 * `useHubNews` gets the same pair.
 */
import { glucoseEndpoints, glucoseNews } from '@/api/glucose'
import type { TransferPatientInfo } from '@/api/patientInfo'
import { onEvent } from '@/common/events'
import { getNew } from '@/common/request'
import { withKnownWeeks } from '@/components/common/glucose/weekRates'
import { useHubNews } from '@/mixin/useHubNews'
import { useLoaded } from '@/mixin/useLoaded'

/** How well the patient's readings meet the targets, for a card that shows it. */
export function usePatientAttainment({ UserId: yhbh }: Pick<TransferPatientInfo, 'UserId'>) {
  const card = useLoaded(async () => {
    const answer = await getNew(glucoseEndpoints.PatientReport, { UserID: yhbh, yhbh })
    // A report whose `Table1` is empty gives null, so `withKnownWeeks` is called only when there
    // is at least one row.
    return answer.Table1[0] ? withKnownWeeks(answer, yhbh) : null
  })
  const rank = useLoaded(() => getNew(glucoseEndpoints.PatientRanking, { UserID: yhbh, yhbh }))

  onEvent(glucoseNews, () => {
    void card.reload()
    void rank.reload()
  })
  useHubNews([card, rank])

  return { card, rank }
}
