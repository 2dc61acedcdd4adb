/*
 * Builds the orders that a user starts with, from a fixed table of samples and, for some users,
 * from their workload entries. `sampleOrders` chooses the samples, `buildOrder` turns each into an
 * order with lines, prices, freight and parcel, and `samplePurchasesOf` adds the points that
 * follow from them. Times are counted back from the world's clock, so the samples keep their age
 * whatever the date is.
 */
import { orderStatus, orderType } from '@/api/shopOrder'
import { freightOf } from '../checkout/freight'
import { meterOf } from '../glucoseMeter/data'
import { testStrips } from '../product/assortment'
import { findGroupActivity, findProduct } from '../product/catalogue'
import { joinGroup } from '../product/groups'
import { variantName, yuan } from '../product/products'
import { rangeOf } from '../product/records'
import { addressesOf } from '../shopAddress/data'
import { orderActionId, workloadOf } from '../workload/data'
import { perOwner } from '../world/collections'
import { readTime } from '../world/times'
import { isNew, type User } from '../world/users'
import type { World } from '../world/world'
import { newOrder, type Order, orderLine, orderNumber, payWays } from './order'

const { unpaid, toShip, shipped, received, unpayable, closed, groupOpen } = orderStatus
const { alipay, wechat, corporate, points } = payWays

/**
 * `products` pairs a product id with a count. `more` is laid over the computed order, except for
 * status and payments, which `buildOrder` sets last.
 */
interface Sample {
  status: number
  hoursAgo: number
  products: readonly (readonly [id: number, count: number])[]
  more?: Partial<Order>
  isCommented?: boolean
  isReturned?: boolean
}

const paid = { isPaid: true }
/** The group buy of the sample order that waits for a group. */
const groupId = 3101

/** One order in each state, the latest first. */
const samples: readonly Sample[] = [
  {
    status: unpaid,
    hoursAgo: 0.1,
    products: [
      [501, 1],
      [401, 1],
    ],
  },
  { status: unpaid, hoursAgo: 0.2, products: [[190, 1]], more: corporate },
  { status: groupOpen, hoursAgo: 5, products: [[303, 1]], more: { ...paid, ...wechat } },
  { status: toShip, hoursAgo: 20, products: [[301, 2], [307, 1]], more: { ...paid, ...alipay, note: '请在工作日送货' } }, // prettier-ignore
  { status: shipped, hoursAgo: 46, products: [[402, 1]], more: { ...paid, ...wechat } },
  { status: received, hoursAgo: 24 * 6, products: [[151, 3]], more: { ...paid, ...alipay } },
  { status: received, hoursAgo: 24 * 12, products: [[154, 1], [401, 2]], more: { ...paid, ...wechat }, isCommented: true }, // prettier-ignore
  { status: received, hoursAgo: 24 * 20, products: [[701, 1]], more: { ...paid, ...points, type: orderType.points } },
  { status: unpayable, hoursAgo: 24 * 30, products: [[202, 1]], more: { ...paid, ...alipay }, isReturned: true },
  { status: closed, hoursAgo: 24 * 33, products: [[304, 1]], more: { cancelReason: '超时未支付' } },
]

/** The sample patient has every one of them; one in three others has some, so that a counselor's list shows all states. */
function sampleOrders(user: User, world: World): Order[] {
  if (isNew(user) || !user.phone) return []
  const isFull = [world.users.sample('patient'), world.users.sample('counselor')].includes(user)
  // A user with id 6 passes the first test and gets the samples at index 2 and 6, since 8 and 12
  // divide by 4. Ids with another remainder by 4 get other samples.
  const own = samples.filter((_, index) => isFull || (user.id % 3 === 0 && (index + user.id) % 4 === 0))
  return [...own, ...stripsOf(user, world)].map((sample, index) => buildOrder(user, world, sample, index))
}

/** The test strips that the counselor's sample workload counts. */
function stripsOf(user: User, world: World): Sample[] {
  if (user.role !== '3') return []
  const [stripsFor947 = 0, stripsForRt = 0] = testStrips
  // A user whose meter is of another type, or who has no meter, gets the second kind of strips.
  const productId = meterOf(user)?.type === '947' ? stripsFor947 : stripsForRt
  // One received order for each workload entry of this action. `hoursAgo` is the entry's age, so
  // `buildOrder` arrives at the entry's own time again.
  return workloadOf(user)
    .filter(({ actionid }) => actionid === orderActionId)
    .map(({ created_at }) => ({
      status: received,
      hoursAgo: (world.now().getTime() - readTime(created_at).getTime()) / 3_600_000,
      products: [[productId, 1]],
      more: { ...paid, ...wechat },
      isCommented: true,
    }))
}

/**
 * Counted from the creation of the order, not from a recorded receipt.
 */
const receivedAfterMs = 3 * 86_400_000

/** A user's sample orders, and the 禾点 that they have cost and brought. */
export const samplePurchasesOf = perOwner((user: User, world) => {
  const orders = sampleOrders(user, world)
  // Each order yields a cost and a reward entry. Those with a score of 0 are dropped at the end,
  // so an order that is not received brings no reward.
  const points = orders.flatMap(({ createdAt, status, scoreCost, earnedPoints }) => [
    { name: '禾点兑换商品', score: -scoreCost, at: createdAt },
    {
      name: '购物返禾点',
      score: status === received ? earnedPoints : 0,
      at: new Date(createdAt.getTime() + receivedAfterMs),
    },
  ])
  return { orders, points: points.filter(({ score }) => score) }
})

function buildOrder(buyer: User, world: World, sample: Sample, index: number): Order {
  const { status, hoursAgo, products, more, isCommented = false, isReturned = false } = sample
  const createdAt = new Date(world.now().getTime() - hoursAgo * 3_600_000)
  const id = buyer.id * 1000 + index * 10
  const isPoints = more?.type === orderType.points
  const lines = products.flatMap(([productId, count], place) => {
    const product = findProduct(world, productId)
    // Lines of an order that waits for its group or was refunded stay at `toShip`; the others
    // share the order's status.
    const lineStatus = status === groupOpen || status === unpayable ? toShip : status
    const variant = product?.variants[0]
    const state = { status: lineStatus, isCommented, isReturned, property: variant ? variantName(variant) : '' }
    // A product that the catalogue lacks gives no line. Its place stays counted, so the other
    // lines keep their ids.
    if (!product) return []
    // Only an order that waits for its group takes the activity's prices; without them the
    // product's own price holds.
    const groupPrices = status === groupOpen && findGroupActivity(world, groupId)?.prices
    const price = groupPrices ? rangeOf(product, groupPrices).price : product.price
    return [orderLine(id + place, product, isPoints ? 0 : price, count, state)]
  })
  const goods = yuan(lines.reduce((sum, { price, count }) => sum + price * count, 0))
  const address = addressesOf(buyer)[0]
  // An order bought with points costs no yuan: its lines are priced 0 and its freight is 0, so the
  // total is 0 as well.
  const freight = isPoints ? 0 : freightOf(goods, address?.Province ?? '')
  const total = yuan(goods + freight)
  // Adds up points by count: 3 pieces at 20 points each make 60. A product without such points
  // adds 0.
  const pointsIn = (kind: 'points' | 'givenPoints') =>
    lines.reduce((sum, { productId, count }) => sum + (findProduct(world, productId)?.[kind] ?? 0) * count, 0)
  // The sequence of the spreads matters, as later keys win: `more` may replace computed values,
  // while status and payments come after it. A parcel leaves 18 hours after the order, so the
  // shipped sample of 46 hours ago has been under way for 28 and stands between the steps of hours
  // 26 and 30.
  return newOrder({
    id: orderNumber(createdAt, id),
    buyer,
    lines,
    createdAt,
    goods,
    freight,
    total,
    ...(address && { address }),
    ...(isPoints ? { scoreCost: pointsIn('points') } : { earnedPoints: pointsIn('givenPoints') }),
    ...([shipped, received, unpayable].some((code) => code === status) && {
      parcel: {
        company: '顺丰速运',
        number: `SF${id}`,
        sentAt: new Date(createdAt.getTime() + 18 * 3_600_000),
      },
    }),
    ...(status === groupOpen && { group: joinGroup(buyer, groupId, 0) }),
    ...more,
    status,
    payments: more?.isPaid ? [total] : [],
  })
}
