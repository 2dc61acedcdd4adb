/*
 * Shows and switches the channels by which a user gets each kind of message. Counselors and
 * patients have separate endpoints but share one handler for changes, which looks for the message
 * first and then for the channel within it.
 */
import * as setting from '@/api/setting'
import type { PayloadOf } from '@/common/endpoint'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { followersOf } from '../noticeSetting/data'
import type { User } from '../world/users'
import { subscriptionsOf } from './subscriptions'

export default function subscriptions({ newApi, world }: LocalServers) {
  const change = ({ messageid, channelid, sub }: PayloadOf<typeof setting.setPatientMessageSubSetting>, user: User) => {
    const channel = subscriptionsOf(user)
      .find(({ id }) => id === messageid)
      ?.ways.find(({ id }) => id === channelid)
    // Reached when either the message or the channel within it is unknown.
    if (!channel) return refuse(refusalCode.refused, '消息类型不正确')
    // Channel 3 needs a user who follows the official account, for either value of sub.
    if (channelid === 3 && !followersOf(world).has(user)) refuse(refusalCode.refused, '请先关注沃岚糖小帆公众号')
    channel.sub = sub
  }

  newApi.counselors.onGet(setting.getConsultantMessageSubSetting, (_, counselor) => subscriptionsOf(counselor))
  newApi.counselors.on(setting.setConsultantMessageSubSetting, change)
  newApi.patients.onGet(setting.getPatientMessageSubSetting, (_, patient) => subscriptionsOf(patient))
  newApi.patients.on(setting.setPatientMessageSubSetting, change)
}
