/*
 * Answers the shop's requests about group buys: the running activities, one activity with its
 * product, its variants at group prices, and the groups that still wait for members. `activityAt`
 * looks up activity and product together and refuses the request when either is missing. The
 * product functions are handed the activity's prices wherever the group price is meant. A user is
 * optional here and serves just to fill in `LoginUserId`.
 */
import { groupActivityEndpoints, groupFoundEndpoints } from '@/api/groupActivity'
import type { LocalServers } from '../core/localServers'
import { refuse } from '../core/refuse'
import { findGroupActivity, findProduct, shopOf } from '../product/catalogue'
import { groupsOf, isWaiting, sizeOf } from '../product/groups'
import type { GroupActivity, Product } from '../product/products'
import { coverOf, rangeOf, skuOf, termsOf, textOfProduct } from '../product/records'
import { timeText } from '../world/times'

/** Group buys and the groups that wait for members. */
export default function groupActivity({ shop, world }: LocalServers) {
  const activityAt = (activityId: number): { activity: GroupActivity; product: Product } => {
    const activity = findGroupActivity(world, activityId)
    const product = activity && findProduct(world, activity.productId)
    // `product` can be set only if the activity was found too, so this one test covers both.
    return product ? { activity, product } : refuse(30002, '拼单活动不存在')
  }

  // Leaves out activities that have ended. The rest go through `activityAt`, so each of them must
  // have a product, or the whole list is refused.
  shop.anyone.on(groupFoundEndpoints.GetGroupActivityList, () =>
    shopOf(world)
      .groupActivities.filter(({ end }) => world.now() < end)
      .map(({ id }) => {
        const { activity, product } = activityAt(id)
        return {
          ID: id,
          Title: product.title,
          GroupPrice: rangeOf(product, activity.prices).price,
          JoinNumber: activity.size,
          ProBigImg: coverOf(product),
        }
      }),
  )
  shop.anyone.on(groupActivityEndpoints.GetGroupActivity, ({ groupActivityId }) => {
    const { activity, product } = activityAt(groupActivityId)
    const { price, stock, most } = rangeOf(product, activity.prices)
    // The title is taken out because it is sent as `GroupTitle`; the other texts keep their names.
    const { Title, ...texts } = textOfProduct(product)
    return [
      {
        ...texts,
        ...termsOf(product),
        ID: activity.id,
        ProId: product.id,
        GroupTitle: Title,
        ProductName: texts.Note,
        Cash: rangeOf(product).price,
        GroupPrice: price,
        ProBigImg: coverOf(product),
        StockNum: stock,
        BuyCount: activity.sold,
        BuyNum: most,
      },
    ]
  })
  shop.anyone.on(groupActivityEndpoints.GetGroupSKU, ({ groupActivityId }) => {
    const { activity, product } = activityAt(groupActivityId)
    return skuOf(product, activity.prices)
  })

  // A group of 3 with 1 member has a `RemainNum` of 2. Names are cut to their first character, so
  // '小帆' is sent as '小**'. The id 0 stands for a group without members and for a guest.
  shop.anyone.on(groupActivityEndpoints.GetGroupFoundList, ({ groupActivityId }, user) =>
    groupsOf(world)
      .filter((group) => group.activityId === groupActivityId && isWaiting(world, group))
      .map((group) => ({
        GroupFoundId: group.id,
        UserId: group.members[0]?.shopUserId ?? 0,
        EndDate: timeText(group.end),
        RemainNum: sizeOf(world, group) - group.members.length,
        FollowPhoto: JSON.stringify(
          group.members.map(({ shopUserId: UserId, avatar: Photo, name }) => ({
            UserId,
            Photo,
            Name: `${name.slice(0, 1)}**`,
          })),
        ),
        LoginUserId: user?.shopUserId ?? 0,
      })),
  )
  shop.anyone.on(groupFoundEndpoints.GetGroupFoundComplete, ({ groupFoundId }) => {
    const group = groupsOf(world).find(({ id }) => id === groupFoundId)
    // An unknown group is answered like one that no longer waits: both give 2.
    return [{ GroupActivityStatus: group && isWaiting(world, group) ? 1 : 2 }]
  })
}
