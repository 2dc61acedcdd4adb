import { sugarPlanEndpoints } from '@/api/sugarPlan'
import type { BbsuserId, UserId } from '@/common/ids'
import { getNew } from '@/common/request'
import { checkEmpty } from '@/common/storage'
import { useLoaded } from '@/mixin/useLoaded'

/**
 * When the patient is to test, for a table of readings. The plan is kept under the patient's account: without one there
 * is none.
 */
export const usePlannedTests = ({ UserId: yhbh, BbsuserId }: { UserId: UserId; BbsuserId?: BbsuserId }) =>
  useLoaded((bbsid) => getNew(sugarPlanEndpoints.WeekSuggest, { yhbh, bbsid }), {
    of: () => (checkEmpty(BbsuserId) ? undefined : BbsuserId),
    renewed: true,
  })
