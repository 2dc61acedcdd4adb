/*
 * Lets counselors and patients read and change which messages reach them and by which channel.
 * Both roles share one change function, which works on the settings of whoever calls.
 */
import { subscriptionEndpoints } from '@/api/subscription'
import type { PayloadOf } from '@/common/endpoint'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { followersOf } from '../noticeSetting/data'
import type { User } from '../world/users'
import { subscriptionsOf } from './data'

export default function subscriptions({ newApi, world }: LocalServers) {
  const change = (
    { messageid, channelid, sub }: PayloadOf<typeof subscriptionEndpoints.setPatientMessageSubSetting>,
    user: User,
  ) => {
    // An unknown message and a channel that the message lacks both end up undefined, so one check
    // below covers the two.
    const channel = subscriptionsOf(user)
      .find(({ id }) => id === messageid)
      ?.ways.find(({ id }) => id === channelid)
    if (!channel) return refuse(refusalCode.refused, '消息类型不正确')
    // Channel 3 is open only to users who follow the official account, so the follow has to come
    // before the setting.
    if (channelid === 3 && !followersOf(world).has(user)) refuse(refusalCode.refused, '请先关注沃岚糖小帆公众号')
    // Writes into the object found in subscriptionsOf, which is also what the getters answer with.
    channel.sub = sub
  }

  newApi.counselors.onGet(subscriptionEndpoints.getConsultantMessageSubSetting, (_, counselor) =>
    subscriptionsOf(counselor),
  )
  newApi.counselors.on(subscriptionEndpoints.setConsultantMessageSubSetting, change)
  newApi.patients.onGet(subscriptionEndpoints.getPatientMessageSubSetting, (_, patient) => subscriptionsOf(patient))
  newApi.patients.on(subscriptionEndpoints.setPatientMessageSubSetting, change)
}
