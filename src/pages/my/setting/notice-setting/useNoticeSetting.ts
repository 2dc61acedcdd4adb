import { noticeSettingEndpoints } from '@/api/noticeSetting'
import { type MessageSubscription, type SubscriptionChannel, subscriptionEndpoints } from '@/api/subscription'
import { makeSure } from '@/common/makeSure'
import { get, getNew, postNew } from '@/common/request'
import { getUserId, isDoctor as isDoctorNow } from '@/common/storage'
import { useFollowing } from '@/components/pages/account/useFollowing'
import { useLoaded } from '@/mixin/useLoaded'

/** Which messages reach the user, and how. */
export function useNoticeSetting() {
  const isDoctor = isDoctorNow()
  const { isFollowing, askAgain } = useFollowing()
  const noticeList = useLoaded(() =>
    getNew(
      isDoctor
        ? subscriptionEndpoints.getConsultantMessageSubSetting
        : subscriptionEndpoints.getPatientMessageSubSetting,
    ),
  )
  const limits = useLoaded(() => get(noticeSettingEndpoints.GetPatientSugarCrisis, { ysbh: getUserId() }), {
    renewed: true,
  })

  async function change(
    { id: messageid }: MessageSubscription,
    channel: SubscriptionChannel,
    sub: boolean,
  ): Promise<void> {
    const endpoint = isDoctor
      ? subscriptionEndpoints.setConsultantMessageSubSetting
      : subscriptionEndpoints.setPatientMessageSubSetting
    async function isChanged(): Promise<boolean> {
      await noticeList.reload()
      const ways = noticeList.data?.find(({ id }) => id === messageid)?.ways
      return ways?.find(({ id }) => id === channel.id)?.sub === sub
    }
    await makeSure(() => postNew(endpoint, { messageid, channelid: channel.id, sub }), isChanged)
    channel.sub = sub
  }

  return { noticeList, limits, isDoctor, isFollowing, askAgain, change }
}
