import { noticeSettingEndpoints } from '@/api/noticeSetting'
import { type MessageSubscription, type SubscriptionChannel, subscriptionEndpoints } from '@/api/subscription'
import { mayBeDone } from '@/common/failure'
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
    try {
      await postNew(endpoint, { messageid, channelid: channel.id, sub })
      channel.sub = sub
    } catch (failure) {
      if (mayBeDone(failure)) void noticeList.reload()
      throw failure
    }
  }

  return { noticeList, limits, isDoctor, isFollowing, askAgain, change }
}
