/*
 * Builds the starting questions of a world from prepared texts and random choices, and provides
 * the lookups the endpoints use. Written questions come first, then bare subjects filled in at
 * random; each gets a time, and its answers and replies are dated from that time. The resulting
 * list is live: new questions, answers, praise and adoptions are all written into these objects.
 */
import type { QuestionId } from '@/api/question'
import type { Talk } from '../community/posts'
import { pictureAddress } from '../core/pictures'
import { refusalCode, refuse } from '../core/refuse'
import { perWorld } from '../world/collections'
import type { Random } from '../world/random'
import { timesOfWriting, timeText } from '../world/times'
import { isNew, type User } from '../world/users'
import type { World } from '../world/world'
import { answers, questions, subjects } from './texts'

export interface StoredAnswer {
  id: number
  /** The answer below which a reply stands; 0 for the answer itself. */
  rootId: number
  /** The reply to which this one answers. */
  to?: StoredAnswer
  author: User
  at: string
  content: string
  /**
   * A set, so each user counts once.
   */
  praisedBy: Set<User>
}

export interface StoredQuestion {
  id: number
  author: User
  title: string
  content: string
  pictures: string[]
  /** 禾点 for the adopted answer. */
  reward: number
  /**
   * Kept as text, and compared as text when a list is paged.
   */
  at: string
  views: number
  collectedBy: Set<User>
  adopted?: StoredAnswer
  /** Answers and replies, the oldest first. */
  answers: StoredAnswer[]
}

/** The home tab recommends these by their ids. */
const recommendedIds = [6003, 6005]

/** The latest first. */
export const questionsOf = perWorld((world): StoredQuestion[] => {
  const random = world.random('questions')
  const { users } = world
  // At most 50 users who are not new; they write the subject questions and the answers.
  const members = users.all.filter((user) => !isNew(user)).slice(0, 50)
  // A name that no user bears falls back to the sample patient.
  const named = (name: string): User => users.all.find((user) => user.name === name) ?? users.sample('patient')
  const patient = users.sample('patient')
  const given = [
    ...questions.map(({ author, ...question }) => ({ ...question, author: named(author) })),
    ...subjects.map((title, index) => ({
      author: random.pick(members),
      title,
      content: index % 3 ? '先谢谢各位糖友和老师。' : '',
      reward: random.pick([0, 0, 5, 10]),
      answers: answers.filter(() => random.chance(0.5)),
    })),
  ]
  const times = timesOfWriting(world.now(), [18, 9])
  return given.map((one, index): StoredQuestion => {
    // A question beyond the end of `times` is dated now.
    const at = times[index] ?? world.now()
    const said = answersTo(one, members, at, random, world)
    // The first four questions start without an adopted answer. Where one is adopted it is
    // `said[0]`, which is an answer and not a reply, because each answer precedes its replies. No
    // points are moved for it.
    const isAdopted = index > 3 && said.length > 0 && random.chance(0.4)
    return {
      id: recommendedIds[index] ?? world.nextId(),
      author: one.author,
      title: one.title,
      content: one.content,
      pictures:
        'hasPicture' in one ? ['血糖试纸', '血糖试纸 盒子'].map((words) => pictureAddress(words, 750, 350)) : [],
      reward: one.reward ?? 0,
      at: timeText(at),
      views: random.whole(20, 900),
      collectedBy: new Set(index % 4 ? [] : [patient]),
      answers: said,
      ...(isAdopted && { adopted: said[0] }),
    }
  })
})

/**
 * Callers spread this first and then override `rootId`, the time or the praise where needed.
 */
export const newAnswer = (world: World, author: User, content: string): StoredAnswer => ({
  id: world.nextId(),
  rootId: 0,
  author,
  at: timeText(world.now()),
  content,
  praisedBy: new Set(),
})

function answersTo(
  { author, answers }: { author: User; answers: readonly Talk[] },
  members: readonly User[],
  since: Date,
  random: Random,
  world: World,
): StoredAnswer[] {
  // Minutes count from the question. The second answer comes at 11 and its replies at 12, 13 and
  // so on; up to seven replies fit before the next answer, which keeps the flat list oldest first.
  const at = (minutes: number) => timeText(new Date(since.getTime() + minutes * 60_000))
  // Keeps askers from answering their own questions.
  const others = members.filter((member) => member !== author)
  return answers.flatMap(([said, ...replies], index) => {
    const answer: StoredAnswer = {
      ...newAnswer(world, random.pick(others), said),
      at: at(3 + index * 8),
      praisedBy: new Set(members.filter(() => random.chance(0.1))),
    }
    const below: StoredAnswer[] = []
    for (const reply of replies) {
      // Replies alternate. The 1st and 3rd are the asker's, addressed to the answer itself and so
      // without `to`; the 2nd and 4th are the answerer's, each to the reply just before.
      const to = below.length % 2 ? below.at(-1) : undefined
      below.push({
        ...newAnswer(world, to ? answer.author : author, reply),
        rootId: answer.id,
        at: at(4 + index * 8 + below.length),
        ...(to && { to }),
      })
    }
    return [answer, ...below]
  })
}

export function findQuestion(world: World, id: QuestionId): StoredQuestion {
  // Compared as text, since ids may come as text from a page's address or as numbers.
  const question = questionsOf(world).find((known) => String(known.id) === String(id))
  return question ?? refuse(refusalCode.refused, '问题不存在或已删除')
}

/**
 * Finds replies as well as answers, because both are in the same list.
 */
export const findAnswer = ({ answers }: StoredQuestion, id: number): StoredAnswer =>
  answers.find((answer) => answer.id === id) ?? refuse(refusalCode.refused, '回答不存在或已删除')
