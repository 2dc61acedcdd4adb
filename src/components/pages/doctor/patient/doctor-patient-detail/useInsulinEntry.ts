/*
 * Asks the server for the counselor's application and opens one of two screens, depending on its
 * ReviewState. The caller passes the patient as a function and gets back the action to run on a
 * tap.
 */
import { insulinPlanEndpoints } from '@/api/insulinPlan'
import type { BbsuserId, UserId } from '@/common/ids'
import * as loading from '@/common/loading'
import { getNew } from '@/common/request'
import { useAction } from '@/mixin/useAction'
import { useScreen } from '@/platform/page'

/** Opens the insulin assistant for a patient, or tells a counselor who is not admitted yet about it. */
export function useInsulinEntry(patient: () => { BbsuserId?: BbsuserId; UserId?: UserId; name?: string }) {
  const screen = useScreen()
  const [toInsulinDecisionAI] = useAction(async () => {
    loading.show('')
    const application = await getNew(insulinPlanEndpoints.getApplicationInfo)
    // Read after the answer has come, so the ids are those of the patient at that moment.
    const { BbsuserId, UserId, name } = patient()
    // Without an application or with either id missing or 0, no screen opens.
    if (!application || !BbsuserId || !UserId) return
    const { ReviewState } = application
    // Any state but 1 leads to the introduction, which receives that state.
    if (ReviewState === 1)
      screen.open('/pages/doctor/insulin-decision-ai/insulin-decision-ai-main/insulin-decision-ai-main', {
        BbsuserId,
        name,
        UserId,
      })
    else
      screen.open('/pages/doctor/insulin-decision-ai/insulin-decision-ai-introduce/insulin-decision-ai-introduce', {
        ReviewState,
      })
  })
  return toInsulinDecisionAI
}
