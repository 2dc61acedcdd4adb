import { computed, ref } from 'vue'
import { doctorGlucoseEndpoints } from '@/api/doctorGlucose'
import { glucoseNews } from '@/api/glucose'
import { insulinPlanEndpoints, type RecommendPlan } from '@/api/insulinPlan'
import { getServerTimeStamp } from '@/common/dateFormat'
import { onEvent } from '@/common/events'
import { RequestFailure } from '@/common/failure'
import type { BbsuserId, UserId } from '@/common/ids'
import { getNew, post } from '@/common/request'
import { getItem, setUserItem } from '@/common/storage'
import { loadProfile } from '@/components/pages/doctor/patient/loadProfile'
import { useAction } from '@/mixin/useAction'
import { useHubNews } from '@/mixin/useHubNews'
import { useLoaded } from '@/mixin/useLoaded'
import { useScreen } from '@/platform/page'
import { pause } from '@/platform/pause'

/** How many of the latest readings and doses are shown. */
const rowsShown = 3

/** What a recommendation for one patient rests on. */
export function useInsulinBasis({ BbsuserId, UserId }: { BbsuserId: BbsuserId; UserId: UserId }) {
  const physique = useLoaded(() => getNew(insulinPlanEndpoints.getUserLatestPhysique, { patbbsid: BbsuserId }))
  const profile = useLoaded(() => loadProfile({ BbsuserId, UserId }), { renewed: true })
  const glucose = useLoaded(() => {
    const all = { healthState: '', startDate: '', endDate: '', timePeriod: '' } as const
    return post(doctorGlucoseEndpoints.Doctor_BloodSugarData, {
      UserID: UserId,
      pageIndex: 1,
      pageSize: rowsShown,
      ...all,
    })
  })
  const insulin = useLoaded(() =>
    getNew(insulinPlanEndpoints.getInsulinDrugorders, { patbbsid: BbsuserId, page: 1, size: rowsShown }),
  )
  onEvent(['EVENT_SAVE_INSULIN', 'EVENT_DELETE_INSULIN'], insulin.reload)
  onEvent('EVENT_SAVE_INSULIN_USERINFO', physique.reload)
  onEvent(glucoseNews, glucose.reload)
  useHubNews([physique, glucose, insulin])

  return { physique, profile, glucose, insulin }
}

type Basis = Pick<ReturnType<typeof useInsulinBasis>, 'glucose' | 'insulin'>

/**
 * The plans that the server recommends: first the latest ones that it has stored, then those that the counselor asks
 * for here.
 */
export function useRecommendation(patbbsid: BbsuserId, { glucose, insulin }: Basis) {
  const screen = useScreen()
  const latest = useLoaded(() => getNew(insulinPlanEndpoints.getLatestRecommendResult, { patbbsid }), {
    isEmpty: () => false,
    renewed: true,
  })
  /**
   * The plans that the counselor has asked for here. If the server has none to recommend, `time` is still that of the
   * plans before.
   */
  const reckoned = ref<{ plans: readonly RecommendPlan[]; time: string }>()
  const latestTime = computed(() => latest.data?.[0]?.PlanDate ?? '')
  /** The plans asked for here, unless a colleague has asked for newer ones since. */
  const own = computed(() => {
    const isOvertaken = getServerTimeStamp(latestTime.value) > getServerTimeStamp(reckoned.value?.time ?? '')
    return isOvertaken ? undefined : reckoned.value
  })
  const recommendPlanList = computed(() => own.value?.plans ?? latest.data)
  const latestRecommendTime = computed(() => own.value?.time || latestTime.value)
  /**
   * If something was changed here after the latest plans, the phone keeps the time of those plans under this key. So
   * they still count as outdated when the page is opened again.
   */
  const changedKey = `insulin basis changed ${patbbsid}`
  const changedSince = ref(getItem(changedKey) || undefined)
  function keepChanged(planTime?: string): void {
    changedSince.value = planTime
    setUserItem(changedKey, planTime)
  }
  onEvent([...glucoseNews, 'EVENT_SAVE_INSULIN', 'EVENT_DELETE_INSULIN', 'EVENT_SAVE_INSULIN_USERINFO'], () =>
    keepChanged(latestRecommendTime.value),
  )
  /**
   * The times of the latest readings and doses, which others may have entered after the plans. A dose that lies in the
   * future does not count: it was planned before.
   */
  const basisTimes = computed(() => [
    ...(glucose.data ?? []).map(({ xtsjm }) => getServerTimeStamp(xtsjm)),
    ...(insulin.data ?? [])
      .map(({ PrescribedTime }) => getServerTimeStamp(PrescribedTime))
      .filter((time) => time <= Date.now()),
  ])
  const isOutdated = computed(() => {
    const planTime = latestRecommendTime.value
    const isNewer = (time: number) => time > getServerTimeStamp(planTime)
    return !!recommendPlanList.value?.length && (changedSince.value === planTime || basisTimes.value.some(isNewer))
  })
  const isRecommendPlanLoadingShow = ref(false)
  const recommendPlanPopupShow = ref(false)

  /** Asks the server for new plans. If it has none to recommend, this gives its reason. */
  async function reckon(): Promise<string | undefined> {
    isRecommendPlanLoadingShow.value = true
    try {
      const plans = await getNew(insulinPlanEndpoints.getRecommendPlan, { patbbsid })
      reckoned.value = { plans, time: plans[0]?.PlanDate ?? latestRecommendTime.value }
      keepChanged()
    } catch (failure) {
      if (failure instanceof RequestFailure && failure.code === 500 && failure.text) return failure.text
      throw failure
    } finally {
      isRecommendPlanLoadingShow.value = false
    }
  }

  const [getRecommendPlan] = useAction(async () => {
    const refusal = await reckon()
    await pause(300) // until the dialog before has closed
    if (refusal !== undefined) void screen.showModal({ title: '提示', content: refusal, showCancel: false })
    else recommendPlanPopupShow.value = !!recommendPlanList.value?.length
  })

  return {
    latest,
    recommendPlanList,
    latestRecommendTime,
    isOutdated,
    getRecommendPlan,
    isRecommendPlanLoadingShow,
    recommendPlanPopupShow,
  }
}
