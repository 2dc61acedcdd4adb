/*
 * Serves a user's points from the ledger in `./data`: the balance, the paged log and the points
 * about to expire. The two balance endpoints share `pointsOf` and differ only in the shape of the
 * answer.
 */
import { payEndpoints } from '@/api/shopPay'
import { userInfo } from '@/api/userInfo'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { pointsLogOf, pointsOf, pointsToEnd } from './data'

export default function shopPoints({ main, newApi, shop }: LocalServers) {
  main.on(userInfo.allIntegral, (_, user) => ({ Score: pointsOf(user) }))
  shop.on(payEndpoints.GetUserAllScore, (_, user) => pointsOf(user))

  // Entries later than `loadDate` are left out before paging, so points earned while the user
  // scrolls don't shift the pages.
  main.on(userInfo.creditsLogList, ({ pageIndex, pageSize, loadDate }, user) =>
    pageOf(
      pointsLogOf(user).filter(({ OperTime }) => OperTime <= loadDate),
      pageIndex,
      pageSize,
    ),
  )

  // With nothing about to expire, `Show` is false although the texts are still sent.
  newApi.onGet(userInfo.getUserScoreExpire, (_, user) => {
    const Integral = pointsToEnd(user)
    return {
      Integral,
      Show: Integral > 0,
      Title: '禾点即将过期',
      RuleContent: '即将过期，禾点自获得之日起一年内有效。',
    }
  })

  main.on(userInfo.ActivityList, () => [
    { ActionName: '每日签到', RewardScore: 10, UpperLimit: 10 },
    { ActionName: '记录血糖', RewardScore: 20, UpperLimit: 60 },
    { ActionName: '记录饮食', RewardScore: 10, UpperLimit: 30 },
    { ActionName: '分享文章', RewardScore: 30, UpperLimit: 90 },
    { ActionName: '评价商品', RewardScore: 50, UpperLimit: 666 },
  ])
}
