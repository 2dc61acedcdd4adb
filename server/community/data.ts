/*
 * Holds the community's articles, comments and follows in memory and fills them with sample data.
 * `communityOf` builds the state from the world's users and the texts in `posts`; the functions
 * below it look things up in that state. They hand out the stored objects themselves, and the
 * handlers change these directly. Praises, saves and visits are kept in each article as maps from
 * user id to time, while follows are kept by follower, so fans have to be searched for.
 */
import type { CommunityCounts } from '@/api/myCounts'
import type { BbsuserId, Numeric } from '@/common/ids'
import { snapshotAddress } from '../core/pictures'
import { refusalCode, refuse } from '../core/refuse'
import { perWorld } from '../world/collections'
import type { Random } from '../world/random'
import { timesOfWriting, timeText } from '../world/times'
import { isNew, type User, worldOf } from '../world/users'
import type { World } from '../world/world'
import { breakfastTalks, contents, posts, subjects, type Talk, talks } from './posts'

type Id = Numeric<BbsuserId>

/**
 * Comments and replies of an article stand in one flat list; `rootId` alone makes the threads.
 */
export interface StoredComment {
  id: number
  /** Id of the comment below which this reply stands; 0 for a comment on the article itself. */
  rootId: number
  /** The reply to which this one answers. */
  answers?: StoredComment
  author: User
  /**
   * Times are kept as texts and are sorted and compared as texts, so one format has to be used
   * throughout.
   */
  at: string
  content: string
  praisedBy: Map<Id, string>
}

export interface StoredArticle {
  id: number
  author: User
  title: string
  content: string
  /** Addresses of the pictures, or that of the video. */
  media: string[]
  isVideo: boolean
  cover: string
  /**
   * The height that belongs to a width of 345; the cover picture itself is made 500 wide in the
   * same proportion.
   */
  coverHeight: number
  at: string
  /** Who has praised the article, and when. `collectedBy` and `readBy` are kept in the same way. */
  praisedBy: Map<Id, string>
  collectedBy: Map<Id, string>
  readBy: Map<Id, string>
  comments: StoredComment[]
}

interface Community {
  /** The latest first. */
  articles: StoredArticle[]
  /** The authors whom each user follows. */
  follows: Map<Id, Set<Id>>
}

export const sampleVideo = '/local/files/app/video/lesson.mp4'
const coverHeights = [260, 320, 380, 460, 500]
/** The home tab recommends these by their ids. */
const recommendedIds = [6001, 6004, 6006, 6007, 6008]

/**
 * Callers add to and remove from the returned lists, so repeated calls for one world have to give
 * the same object.
 */
export const communityOf = perWorld((world): Community => {
  const random = world.random('community')
  const { users } = world
  // New users are left out, so they start without follows, praises or comments in the sample data.
  const members = users.all.filter((user) => !isNew(user) && user.name).slice(0, 60)
  // A name that no user bears falls back to the sample patient instead of failing.
  const named = (name: string): User => users.all.find((user) => user.name === name) ?? users.sample('patient')
  const chen = users.sample('patient')
  const times = timesOfWriting(world.now(), [20, 13, 8])

  const article = (index: number, given: Pick<StoredArticle, 'id' | 'author' | 'title' | 'content'>): StoredArticle => {
    // If there are more articles than times, the remaining ones count as published now.
    const at = times[index] ?? world.now()
    // Makes the articles at 5, 16, 27 and so on videos.
    const isVideo = index % 11 === 5
    const coverHeight = random.pick(coverHeights)
    // Scales the height to a picture 500 wide: 260 becomes 260 × 500 / 345, rounded to 377.
    const cover = snapshotAddress(given.title, 500, Math.round((coverHeight * 500) / 345))
    // Adds 0, 1 or 2 pictures in turn: index 4 gives 4 % 3 = 1 more, so two with the cover. A
    // video ignores them.
    const more = [1, 2].slice(0, index % 3).map((number) => snapshotAddress(`${given.title} ${number}`, 750, 560))
    return {
      ...given,
      isVideo,
      cover,
      coverHeight,
      media: isVideo ? [sampleVideo] : [cover, ...more],
      at: timeText(at),
      praisedBy: some(members, random, at, index === 0 ? 1 : 0.3),
      collectedBy: some(members, random, at, 0.15),
      readBy: some(members, random, at, 0.5),
      comments: commentsOn(
        members,
        index === 0 ? breakfastTalks : talks.filter(() => random.chance(0.3)),
        at,
        random,
        world,
      ),
    }
  }

  // The first five posts get the fixed ids, on which sample queries such as that for article 6001
  // rely. Later posts take the next free id.
  const written = posts.map(([author, title, content], index) => ({
    id: recommendedIds[index] ?? world.nextId(),
    author: named(author),
    title,
    content,
  }))
  // Ids count down from 5900 and so stay clear of the recommended ones. The articles at 2, 11, 20
  // and so on belong to the sample patient, whose own list would otherwise depend on chance.
  const others = subjects.map((title, index) => ({
    id: 5900 - index,
    author: index % 9 === 2 ? chen : random.pick(members),
    title,
    content: random.pick(contents),
  }))
  // The index runs on through both lists, so the first of `others` takes the time after the last
  // of `written`.
  const articles = [...written, ...others].map((given, index) => article(index, given))

  // Nobody follows themselves. Users outside `members` have no entry until `followsOf` makes one.
  const follows = new Map(
    members.map(({ id }) => [id, new Set(members.filter((other) => other.id !== id && random.chance(0.45)).map(idOf))]),
  )
  return { articles, follows }
})

/**
 * This constant and `some` are declared below their use in `communityOf`. That works because the
 * building function needs a world and so runs only after the module has loaded.
 */
const idOf = ({ id }: User): Id => id

/** Picks some of the members, each with a time soon after the article was published. */
const some = (members: readonly User[], random: Random, since: Date, share: number): Map<Id, string> =>
  new Map(
    members
      .filter(() => random.chance(share))
      .map(({ id }) => [id, timeText(new Date(since.getTime() + random.whole(1, 170) * 60_000))]),
  )

/**
 * Makes a comment on the article itself, written now. For a reply or another time, callers spread
 * it and then override `rootId` or `at`.
 */
export const newComment = (world: World, author: User, content: string): StoredComment => ({
  id: world.nextId(),
  rootId: 0,
  author,
  at: timeText(world.now()),
  content,
  praisedBy: new Map(),
})

/**
 * Each talk is a remark followed by its replies. Remarks start five minutes apart and replies
 * follow minute by minute: in the second talk, index 1, the remark comes 2 + 5 = 7 minutes after
 * the article and the first reply after 8.
 */
function commentsOn(members: readonly User[], said: readonly Talk[], since: Date, random: Random, world: World) {
  return said.flatMap(([remark, ...replies], index) => {
    const at = (minutes: number) => timeText(new Date(since.getTime() + minutes * 60_000))
    const comment: StoredComment = {
      ...newComment(world, random.pick(members), remark),
      at: at(2 + index * 5),
      praisedBy: some(members, random, since, 0.05),
    }
    // Without the remark's author, so that the first reply comes from somebody else.
    const others = members.filter((member) => member !== comment.author)
    // Replies at even places come from others, those at odd places from the author of the remark,
    // which reads as a conversation.
    const answers = replies.map((content, place) => ({
      ...newComment(world, place % 2 ? comment.author : random.pick(others), content),
      rootId: comment.id,
      at: at(3 + index * 5 + place),
    }))
    // Links the author's replies to the one before. This needs a second pass, as the earlier reply
    // must exist as an object first; `Object.assign` changes the very object that the list holds.
    answers.forEach((answer, place) => {
      const before = answers[place - 1]
      if (place % 2 && before) Object.assign(answer, { answers: before })
    })
    return [comment, ...answers]
  })
}

/**
 * Ids come as numbers or texts, hence the comparison as text. Callers need no test for a missing
 * article, because the refusal ends the call.
 */
export function findArticle(world: World, id: number | string): StoredArticle {
  const article = communityOf(world).articles.find((known) => String(known.id) === String(id))
  return article ?? refuse(refusalCode.refused, '文章不存在或已删除')
}

/**
 * Stores the empty set of a user without follows before returning it; otherwise an author added by
 * the caller would be lost.
 */
export function followsOf(user: User): Set<Id> {
  const { follows } = communityOf(worldOf(user))
  const own = follows.get(user.id) ?? new Set()
  follows.set(user.id, own)
  return own
}

/**
 * Goes through the follows of every user, since no list by author is kept that could fall out of
 * step.
 */
export const fansOf = (user: User): Id[] =>
  [...communityOf(worldOf(user)).follows].flatMap(([fan, authors]) => (authors.has(user.id) ? [fan] : []))

/** What somebody has published, the latest first. */
export const articlesOf = (user: User): StoredArticle[] =>
  communityOf(worldOf(user)).articles.filter(({ author }) => author === user)

/** The articles that somebody has praised, saved or read, the latest first. */
export const articlesBy = (user: User, what: 'praisedBy' | 'collectedBy' | 'readBy'): StoredArticle[] =>
  communityOf(worldOf(user))
    .articles.filter((article) => article[what].has(user.id))
    .sort((one, other) => (other[what].get(user.id) ?? '').localeCompare(one[what].get(user.id) ?? ''))

/** The praises that somebody has got for articles, the latest first. */
export const praisesFor = (user: User) =>
  articlesOf(user)
    .flatMap((article) => [...article.praisedBy].map(([from, at]) => ({ article, from, at })))
    .sort((one, other) => other.at.localeCompare(one.at))

/** What the 我的 tab counts. */
export const communityCountsOf = (user: User): CommunityCounts => ({
  followAuthor: followsOf(user).size,
  fan: fansOf(user).length,
  articlePraise: praisesFor(user).length,
  articleBrowse: articlesBy(user, 'readBy').length,
})
