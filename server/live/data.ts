/*
 * Builds the world's live rooms from a short table of lessons, and the comments a room starts
 * with. A lesson's state decides whether its room plays the local stream or the sample video. Room
 * IDs follow from the position in the table, and the lookup by ID serves both the answers and the
 * earlier comments.
 */
import { type LiveRoom, liveState } from '@/api/live'
import type { LiveComment } from '@/api/liveFrames'
import { sampleVideo } from '../community/data'
import { bannerAddress } from '../core/pictures'
import { perWorld } from '../world/collections'
import { timeText } from '../world/times'
import { isNew } from '../world/users'
import type { World } from '../world/world'
import { lecturer } from './people'

/**
 * Matches the route in answers.ts that serves the playlist; the pieces are fetched relative to it.
 */
const streamOf = (id: number): string => `/local/live/${id}/stream.m3u8`

/**
 * The state steers Stream and Path, while stateContent is only the text shown with it. State 0 is
 * a lesson that has not begun.
 */
type Lesson = [name: string, state: number, stateContent: string, isOwn?: boolean]

/** `isOwn`: the sample counselor gives it. */
const lessons: readonly Lesson[] = [
  ['三餐控糖饮食课堂', liveState.onAir, '正在直播'],
  ['胰岛素注射手把手', liveState.onAir, '正在直播', true],
  ['糖尿病足的日常护理', 0, '明天 19:30 开播'],
  ['血糖波动大，问题出在哪', liveState.ended, '直播已结束，可观看回放'],
  ['控糖路上的第一年', liveState.ended, '直播已结束，可观看回放'],
  ...Array.from({ length: 16 }, (_, index): Lesson => [
    `控糖公开课第${16 - index}讲`,
    liveState.ended,
    '直播已结束，可观看回放',
  ]),
]

/** HTML, as the lecturer has written it. */
const introduction =
  '<p>每周一次，由内分泌科医生和营养师为您讲解，边看边提问。</p><ul><li>怎么吃：控糖餐盘</li><li>怎么动：饭后半小时</li><li>答疑：二十分钟</li></ul>'

/** The latest first; the home tab leads to 8101. */
export const liveRoomsIn = perWorld(({ users }): LiveRoom[] => {
  // The lecturer's account is added by people.ts and has to exist before this list is first built;
  // otherwise the sample counselor owns every room.
  const teacher = users.all.find(({ name }) => name === lecturer) ?? users.sample('counselor')
  return lessons.map(([Name, State, StateContent, isOwn], index) => {
    // The first row is 8101 and the second, the sample counselor's own, 8102. A row inserted above
    // them shifts the IDs, and 8101 is also written out in the queries, scenarios and tests.
    const ID = 8101 + index
    const owner = isOwn ? users.sample('counselor') : teacher
    return {
      ID,
      Name,
      UserID: owner.userNumber,
      State,
      Stream: State ? 'PLAY' : 'WAIT',
      Path: State === liveState.onAir ? streamOf(ID) : sampleVideo,
      CoverImg: bannerAddress(Name, 690, 388),
      StateContent,
      HeadImage: owner.avatar,
      UserName: owner.name,
      Remark: introduction,
      PhoneRotate: '0',
    }
  })
})

/**
 * Compares as text, because the ID comes as a number from some callers and as a string from a
 * page's query.
 */
export const findLiveRoom = (world: World, id: number | string): LiveRoom | undefined =>
  liveRoomsIn(world).find(({ ID }) => String(ID) === String(id))

/**
 * Taken in this order and repeated from the top when they run out. Some lines answer the one
 * before, such as the two about potatoes, so the order matters.
 */
const remarks = [
  '老师好',
  '大家好，准时来听课',
  '声音很清楚',
  '请问粥能喝吗？',
  '控糖餐盘太实用了',
  '笔记已经记下来了',
  '主食换成杂粮饭可以吗',
  '我餐后两小时9.8，算高吗',
  '谢谢老师',
  '第一次来，向大家学习',
  '老伴也在旁边听',
  '杂粮饭的比例是多少？',
  '能再讲一遍吗',
  '原来要先吃菜',
  '水果放在两餐之间，记住了',
  '请问土豆算菜还是算主食？',
  '土豆算主食',
  '有回放吗',
  '有的，结束以后就能看',
  '讲得真好',
  '在外面吃饭怎么办？',
  '我现在每天走六千步',
  '豆腐脑可以吃吗',
  '少放点卤就行',
  '血糖比上个月稳多了',
  '刚吃完饭，边走边听',
  '图片能发到群里吗',
  '请问燕麦买哪一种',
  '买要煮的那种',
  '我们科的护士也在听',
  '早上没时间炒菜，吃黄瓜行吗',
  '可以，洗干净就行',
  '下次讲讲运动吧',
  '同意，想听运动',
  '从来没听得这么明白',
  '给老师点赞',
  '睡前要加餐吗？',
  '要看睡前血糖，问问咨询师',
  '我刚测了，6.9',
  '真不错！',
]

/** The comments that a room has before the first viewer enters. */
export function earlierComments(world: World, id: number): LiveComment[] {
  const room = findLiveRoom(world, id)
  // An unknown room, or one whose lesson has not begun, starts without comments.
  if (!room || !room.State) return []
  const random = world.random('live comments', id)
  const viewers = world.users.all.filter((user) => !isNew(user)).slice(0, 40)
  // 160 comments go through the 40 remarks four times; other rooms get just the first 12.
  const count = id === 8101 ? 160 : 12
  return Array.from({ length: count }, (_, index) => {
    const { avatar, name, id: UserId } = random.pick(viewers)
    // Oldest first, nine seconds apart: of 160 comments the first is 24 minutes old and the last
    // nine seconds.
    const at = new Date(world.now().getTime() - (count - index) * 9_000)
    return {
      HeadImage: avatar,
      UserName: name,
      Comment: remarks[index % remarks.length] ?? '',
      CommentTime: timeText(at),
      UserId,
    }
  })
}
