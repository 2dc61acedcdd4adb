/*
 * Loads the message settings for the user's role and changes one channel of one message at a time.
 * A change is sent first and checked against a reloaded list if its outcome is in doubt, and only
 * then is it written to the channel that the screen shows.
 */
import { noticeSettingEndpoints } from '@/api/noticeSetting'
import { type MessageSubscription, type SubscriptionChannel, subscriptionEndpoints } from '@/api/subscription'
import { makeSure } from '@/common/makeSure'
import { get, getNew, postNew } from '@/common/request'
import { getUserId, isDoctor as isDoctorNow } from '@/common/storage'
import { useLoaded } from '@/mixin/useLoaded'

/** Which messages reach the user, and how. */
export function useNoticeSetting() {
  // Read once, so that the list and later changes use the endpoints of the same role.
  const isDoctor = isDoctorNow()
  /** Whether the user follows the company's WeChat account: without that no message comes by WeChat. */
  const follow = useLoaded(async () => !!(await getNew(noticeSettingEndpoints.isSubWx)))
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

  async function isFollowing(): Promise<boolean> {
    // Only a missing or negative answer is asked for again; a positive one is kept.
    if (!follow.data) await follow.reload() // the user may have followed it a moment ago
    return !!follow.data
  }

  async function change(
    { id: messageid }: MessageSubscription,
    channel: SubscriptionChannel,
    sub: boolean,
  ): Promise<void> {
    const endpoint = isDoctor
      ? subscriptionEndpoints.setConsultantMessageSubSetting
      : subscriptionEndpoints.setPatientMessageSubSetting
    // Compares the server's present value with the wanted one. A message or channel that is not in
    // the list counts as not changed.
    async function isChanged(): Promise<boolean> {
      await noticeList.reload()
      const ways = noticeList.data?.find(({ id }) => id === messageid)?.ways
      return ways?.find(({ id }) => id === channel.id)?.sub === sub
    }
    await makeSure(() => postNew(endpoint, { messageid, channelid: channel.id, sub }), isChanged)
    // Reached only when the change is certain; a rejection above leaves the old value in place.
    channel.sub = sub
  }

  return { noticeList, limits, isDoctor, isFollowing, askAgain: () => void follow.reload(), change }
}
