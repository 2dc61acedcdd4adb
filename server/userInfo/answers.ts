/*
 * Answers small questions about users: name and picture by id, the shop's member record, and
 * whether the user follows the notices. The shop answers are lists of one row.
 */
import { glucoseEndpoints } from '@/api/glucose'
import { userInfo as endpoints } from '@/api/userInfo'
import type { LocalServers } from '../core/localServers'
import { followersOf } from '../noticeSetting/data'

export default function userInfo({ main, shop, world }: LocalServers) {
  // An unknown id gets empty texts instead of a refusal.
  main.anyone.on(endpoints.getInfo, ({ bbsid }) => {
    const user = world.users.get(bbsid)
    return { name: user?.name ?? '', img: user?.avatar ?? '' }
  })
  shop.on(endpoints.memberInfo, (_, user) => [{ Username: `tangyou_${user.shopUserId}`, Name: user.name }])
  shop.on(glucoseEndpoints.GetWeChatIsSubscribe, (_, user) => [{ IsSubscribe: followersOf(world).has(user) ? 1 : 0 }])
}
