/*
 * Invents reviews for a product when they are first asked for and keeps them for that world. Later
 * reads and newly written reviews share the same stored list, which stays ordered from latest to
 * oldest. How many there are follows from the number sold, and the sentences follow from the
 * product's class and the score drawn.
 */
import type { CommentType } from '@/api/shopComment'
import { pictureAddress } from '../core/pictures'
import { perWorld } from '../world/collections'
import { type User, worldOf } from '../world/users'
import type { World } from '../world/world'
import { shopOf } from './catalogue'
import type { ClassId } from './assortment'

interface Review {
  author: User
  /** Stars, 1 to 5. */
  score: number
  content: string
  /** Addresses. */
  pictures: readonly string[]
  date: Date
}

/**
 * Maps product ids to their lists. `reviewsOf` hands out the stored array itself, not a copy, so a
 * change to it is seen by later readers.
 */
const reviewsByProduct = perWorld((): Map<number, Review[]> => new Map())

/** What buyers have written about a product, the latest first. */
export function reviewsOf(world: World, productId: number): Review[] {
  // An empty array is truthy, so a product with no reviews is also built just once.
  const known = reviewsByProduct(world).get(productId)
  if (known) return known
  const made = buildReviews(world, productId)
  reviewsByProduct(world).set(productId, made)
  return made
}

export function addReview(author: User, productId: number, review: Omit<Review, 'author' | 'date'>): void {
  const world = worldOf(author)
  // Going through `reviewsOf` makes the invented reviews first. If a new review were put straight
  // into the map, that list would count as known and the others would never be built. Adding at
  // the front keeps the latest first.
  reviewsOf(world, productId).unshift({ author, date: world.now(), ...review })
}

/**
 * Kinds 1, 2 and 3 divide the scores without overlap: 4 and 5, then 3, then 1 and 2. Kind 4
 * ignores the score, so a review may belong to it as well.
 */
const kinds: Record<CommentType, (review: Review) => boolean> = {
  0: () => true,
  1: ({ score }) => score >= 4,
  2: ({ score }) => score === 3,
  3: ({ score }) => score <= 2,
  4: ({ pictures }) => pictures.length > 0,
}
/**
 * A kind outside the table falls back to kind 0 and lets every review through.
 */
export const isOfKind = (review: Review, kind: CommentType): boolean => (kinds[kind] ?? kinds[0])(review)

/** A buyer's name as others may read it. */
export const veiled = (name: string): string => `${name.slice(0, 1)}**`

function buildReviews(world: World, productId: number): Review[] {
  const product = shopOf(world).products.find(({ id }) => id === productId)
  if (!product) return []
  const random = world.random('reviews', productId)
  // The sample patient is left out, so no invented review is signed by them.
  const authors = world.users.patients().filter((user) => user !== world.users.sample('patient'))
  const { classId, title } = product.entry
  // One review for each full 180 sold, up to 48: 1000 sold gives 5, fewer than 180 gives none.
  const count = Math.min(48, Math.floor(product.sold / 180))
  // These are copies because `say` reorders its list; the constants below are shared by all
  // products and must keep their order.
  const good = [...praise[classId], ...anyPraise]
  const [fair, poor] = [[...doubts], [...blame]]
  /** Picks a sentence and puts it last, so that it does not come again soon. */
  function say(sentences: string[]): string {
    // The index is drawn from the front half, and the sentence taken goes to the back. For the two
    // sentences of `blame` the upper bound is 0, so they take turns.
    const [next = ''] = sentences.splice(random.whole(0, Math.floor((sentences.length - 1) / 2)), 1)
    sentences.push(next)
    return next
  }
  // Each step back is 31 hours plus 2 to 30 more: the first review is 2 to 30 hours old, the
  // second 33 to 61. The spans do not overlap, so the list is in order without sorting.
  return Array.from({ length: count }, (_, index) => {
    // Repeats in the list are weights: six in eleven for a 5, three for a 4, one each for 3 and 2.
    const score = random.pick([5, 5, 5, 5, 5, 5, 4, 4, 4, 3, 2])
    const hasPicture = score >= 4 && random.chance(0.25)
    return {
      author: random.pick(authors),
      score,
      content: say(score >= 4 ? good : score === 3 ? fair : poor),
      pictures: hasPicture
        ? [pictureAddress(title, 600, 600), ...(random.chance(0.4) ? [pictureAddress('快递包裹', 600, 600)] : [])]
        : [],
      date: new Date(world.now().getTime() - (index * 31 + random.whole(2, 30)) * 3_600_000),
    }
  })
}

const anyPraise = [
  '第三次购买了，一如既往的好。',
  '发货很快，两天就到了，包装也严实。',
  '客服很耐心，问什么都答得清楚。',
  '给爸妈买的，他们说好用。',
  '比药店便宜，活动时又囤了一份。',
  '糖友群里推荐的，没有踩雷。',
  '用了一阵子才来评价，值得买。',
  '赠品也实用，谢谢店家。',
]
const praise: Record<ClassId, readonly string[]> = {
  1: ['每天测血糖都离不开它。', '我妈七十多了，自己也能用。', '效期很新，和门诊用的一样。'],
  2: ['读数清楚，老人用正合适。', '每天用，复诊时和医生说得清楚。'],
  3: ['不甜不腻，全家都爱吃。', '配料表很干净，吃着放心。', '控糖这么久，终于吃得有滋味了。'],
  4: ['脚舒服多了，也没有再破皮。', '给糖友爸爸买的，他天天用。', '很细心的设计，走路轻松。'],
  5: ['没有怪味，每天记得吃。', '吃了两个月，感觉精神好些。'],
  6: ['小巧，放包里不占地方。', '做工不错，比想象的结实。'],
}
const doubts = ['东西还可以，就是快递慢了点。', '一般吧，跟描述差不多。', '用着还行，说明书字太小。']
const blame = ['收到时盒子压坏了，联系客服后补发了。', '和我想的不一样，退了。']
