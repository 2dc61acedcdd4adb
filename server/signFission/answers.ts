/*
 * Connects the requests of the shared sign-in activity to the functions of `./data`, which hold
 * the state and the refusals. Both ways of viewing a collection go through `infoOf`, so the owner
 * and a friend see the same progress.
 */
import type { BbsuserId } from '@/common/ids'
import { type SignFissionInfo, signFissionEndpoints } from '@/api/signFission'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { refusalCode, refuse } from '../core/refuse'
import type { User } from '../world/users'
import {
  activityOf,
  claimPrize,
  collectedBy,
  collectionOf,
  hasHelped,
  help,
  isSignedToday,
  ownWeight,
  signIn,
  signInsNeeded,
  todayOf,
} from './data'

/** Friends help each other to collect sign-ins. */
export default function signFission({ main, world }: LocalServers) {
  // `user` owns the collection and `viewer` is whoever looks at it. Without a viewer, as when
  // owners open their own page, `is_speed` is false; otherwise it tells whether the viewer has
  // helped today.
  const infoOf = (user: User, viewer?: User): SignFissionInfo => ({
    rule_des:
      '<p>1、活动期间每天可签到一次，每次按2次计算；</p><p>2、好友每天可以帮您签到一次；</p><p>3、签满<b>365次</b>即可领取180元血糖仪抵扣券一张。</p>',
    is_expire: activityOf(world).isOver,
    is_speed: !!viewer && hasHelped(viewer, user),
    userprogress: {
      current: collectedBy(user),
      total: signInsNeeded,
      isComplete: collectedBy(user) >= signInsNeeded,
      isReward: collectionOf(user).isRewarded,
    },
    button: {
      button_name: '立即签到',
      reward_progress: String(ownWeight),
      start_at: '2022-04-11 00:00:00',
      end_at: '2022-05-31 23:59:59',
    },
    today: { ...todayOf(user), is_sign: isSignedToday(user) },
  })
  // Turns an id from a request into a user and refuses an unknown one, so `infoOf` and `help`
  // always get an existing owner.
  const friend = (id: BbsuserId): User => world.users.get(id) ?? refuse(refusalCode.refused, '用户不存在')

  main.onGet(signFissionEndpoints.xty, (_, user) => infoOf(user))
  main.anyone.onGet(signFissionEndpoints.speed, ({ id }, viewer) => infoOf(friend(id), viewer))
  main.onGet(signFissionEndpoints.sppedRecord, ({ page, size }, user) => pageOf(collectionOf(user).helps, page, size))
  main.on(signFissionEndpoints.sign, (_, user) => signIn(user))
  main.on(signFissionEndpoints.setSpeed, ({ id }, user) => help(user, friend(id)))
  main.on(signFissionEndpoints.getPrize, (_, user) => claimPrize(user))
}
