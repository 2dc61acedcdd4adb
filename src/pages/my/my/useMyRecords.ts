import type { Ref } from 'vue'
import { accountEndpoints } from '@/api/account'
import { bpDeviceEndpoints } from '@/api/bpDevice'
import { consultantEndpoints } from '@/api/consultant'
import { medal } from '@/api/medal'
import { membershipEndpoints } from '@/api/membership'
import { myCountEndpoints } from '@/api/myCounts'
import { noTeam, teamEndpoints } from '@/api/team'
import { userInfo } from '@/api/userInfo'
import type { Endpoint } from '@/common/endpoint'
import * as loading from '@/common/loading'
import { getNew, getShop } from '@/common/request'
import { getAPPVersion } from '@/common/version'
import { useLoaded } from '@/mixin/useLoaded'
import type { ScreenHandle } from '@/platform/screenHandle'

const ask = <Answer>(endpoint: Endpoint<'getNew', void, Answer>) => getNew(endpoint) as Promise<Answer>

/** A record that is loaded with all the others, and not again on return. */
const useRecord = <Answer>(load: () => Promise<Answer | undefined>) => useLoaded(load, { auto: false })
/** A record that changes without the user, such as points or counts, so it is loaded again on return. */
const useMovingRecord = <Answer>(load: () => Promise<Answer | undefined>) =>
  useLoaded(load, { auto: false, renewed: true })

/** What the servers know of the user. Each record loads by itself, and stays as it was if that fails. */
export function useMyRecords(isDoctor: Readonly<Ref<boolean>>, screen: ScreenHandle) {
  const canOpenActivity = useRecord(() => ask(membershipEndpoints.canOpenActivity))
  return {
    userInfo: useMovingRecord(
      async () =>
        (await ask(isDoctor.value ? accountEndpoints.getConsultantAccountInfo : accountEndpoints.getUserInfo))
        ?? undefined,
    ),
    iconStates: useMovingRecord(async () => (await ask(myCountEndpoints.getIconState)) ?? []),
    shopIcons: useMovingRecord(async () => (await getShop(myCountEndpoints.CountOrderAll)) ?? []),
    communityCounts: useMovingRecord(async () => (await ask(myCountEndpoints.getCommunityCount)) ?? undefined),
    consultantInfo: useRecord(async () => (await ask(consultantEndpoints.getConsultantInfo)) || null),
    bpDeviceInfo: useRecord(() => ask(bpDeviceEndpoints.getUserBPDeviceInfo)),
    groupInfo: useRecord(async () => (await ask(teamEndpoints.getUserTeam)) || noTeam),
    scoreExpire: useMovingRecord(async () => (await ask(userInfo.getUserScoreExpire)) ?? undefined),
    canOpenActivity,
    myQuorvelPlusInfo: useMovingRecord(async () => {
      const membership = (await ask(membershipEndpoints.getUserPlusMembership)) || null
      if (!membership) void canOpenActivity.reload()
      return membership
    }),
    medalList: useRecord(async () => {
      const appversion = await getAPPVersion()
      const medals = getNew(medal.getYearMedal, { appversion })
      // The tab loads behind other screens, too.
      return (await (screen.isOnTop() ? loading.show('加载中', medals) : medals)) ?? []
    }),
  }
}
