/*
 * Describes the tasks of patients and counselors, and decides from the records of other features
 * whether each is done. Progress is not stored here, except for the days on which an article was
 * read. `groupsFor` picks the groups by role; the settling in `./data` then asks each task's
 * `isDone` and remembers rewards under a key made of the task's id, with the day added in daily
 * groups.
 */
import { taskJumps, workloadPrize } from '@/api/task'
import { sameId } from '@/common/ids'
import { communityOf } from '../community/data'
import { profileOf } from '../counselorProfile/data'
import { dietOf } from '../diet/data'
import { readingsOf } from '../glucose/data'
import { meterOf } from '../glucoseMeter/data'
import { chatsOf } from '../hub/chats'
import { reservationsOf } from '../live/answers'
import { ordersOf } from '../shopOrder/data'
import { sportOf } from '../sport/data'
import { pressuresOf } from '../bloodPressure/data'
import { perOwner } from '../world/collections'
import { dayText } from '../world/times'
import { type Counselor, type Patient, type User, worldOf } from '../world/users'

/**
 * The kinds of jump that `to` starts with. For `webPage` the task centre adds the reader's id to
 * the address.
 */
const { page, webPage, tab } = taskJumps

/**
 * `Owner` lets `isDone` read fields that only patients or only counselors have.
 */
export interface Task<Owner extends User = User> {
  /**
   * Has to differ among the tasks of one user: the reward is remembered under this id without the
   * group's, so of two daily tasks sharing one, only the first would be paid.
   */
  id: number
  /**
   * Also the text passed along when 禾点 are moved, and the name in the news of the reward.
   */
  name: string
  /** In 禾点, or in workload if the group `bringsWorkload`. */
  reward: number
  rule: string
  /**
   * Gives way to 已完成 once the reward has been given.
   */
  button: string
  /** Where the task is done: the kind of jump, and the address. */
  to: readonly [jump: number, path: string]
  /**
   * Asked again at every settlement, so it should only read. In a daily group it has to look at
   * today's records alone, or yesterday's would earn today's reward.
   */
  isDone(owner: Owner): boolean
  /** How much it can bring, as formatted text. */
  limit?: string
}

/**
 * The two flags decide how the rewards of all its tasks are handled: how often they are given, and
 * to which account they go.
 */
export interface Group<Owner extends User = User> {
  id: number
  name: string
  /** Formatted text, like `rules`. */
  headline: string
  rules: string
  /** Its tasks can be done again every day. */
  isDaily?: boolean
  /**
   * Sends a counselor's rewards to their daily work instead of their 禾点, and keeps them out of
   * `pointsToEarn`.
   */
  bringsWorkload?: boolean
  tasks: readonly Task<Owner>[]
}

/** The days on which a user has read the article of the day. */
export const readingDaysOf = perOwner((_user: User) => new Set<string>())

/**
 * Follows the clock of the user's world. The checks by `startsWith` need record times that begin
 * with a day in this same format.
 */
const today = (user: User): string => dayText(worldOf(user).now())

/**
 * The first group pays 100 + 200 + 100 + 50 = 450 once; the daily one pays up to 20 + 10 + 10 + 10
 * + 5 + 5 = 60 a day.
 */
const patientGroups: readonly Group<Patient>[] = [
  {
    id: 1,
    name: '推荐任务',
    headline: '完成一次，领<b>大额禾点</b>',
    rules: '<p>完成推荐任务可获得大额禾点奖励，每个推荐任务只能领取一次奖励，无法重复完成。</p>',
    tasks: [
      {
        id: 1,
        name: '完善个人资料',
        reward: 100,
        rule: '填写性别、生日、身高体重和患病类型',
        button: '去完善',
        to: [page, '/pages/patient/patient-base-info/patient-base-info'],
        // All four have to be filled in; an empty text or a height of 0 counts as missing.
        isDone: ({ sex, birthDate, heightCm, diabetesType }) => !!(sex && birthDate && heightCm && diabetesType),
      },
      {
        id: 2,
        name: '绑定血糖仪',
        reward: 200,
        rule: '绑定后，测量结果<b>自动上传</b>',
        button: '去绑定',
        to: [page, '/pages/my/setting/bind-device/bind-device'],
        isDone: (patient) => !!meterOf(patient),
      },
      {
        id: 3,
        name: '选择专属咨询师',
        reward: 100,
        rule: '有人随时看着您的血糖',
        button: '去选择',
        to: [page, '/pages/patient/patient-select-consultant/patient-select-consultant'],
        // Changing to another counselor later pays nothing more, because the key '3' has already
        // been given.
        isDone: ({ counselorId }) => !!counselorId,
      },
      {
        id: 4,
        name: '商城首次购物',
        reward: 50,
        rule: '任意一件商品',
        button: '去逛逛',
        to: [tab, '/pages/shop/shop-main/shop-main'],
        // Placing an order is not enough; one of them has to be paid.
        isDone: (patient) => ordersOf(patient).some(({ isPaid }) => isPaid),
      },
    ],
  },
  {
    id: 2,
    name: '每日任务',
    headline: '天天记录，<b>血糖更稳</b>',
    rules: '<p>完成每日任务可以获得禾点奖励，每项每天奖励一次。</p><p>记录必须是<b>当天</b>的。</p>',
    isDaily: true,
    tasks: [
      {
        id: 5,
        name: '记录血糖',
        reward: 20,
        rule: '血糖仪上传或手动录入都可以',
        button: '去记录',
        to: [page, '../../../glucose/service-glucose-add/service-glucose-add'],
        // Goes by the time of the reading: one dated yesterday does not count, even if it is
        // entered today.
        isDone: (patient) => readingsOf(patient).some(({ xtsjm }) => xtsjm.startsWith(today(patient))),
        limit: '每天<b>1</b>次',
      },
      {
        id: 6,
        name: '记录血压',
        reward: 10,
        rule: '早晚各测一次更准确',
        button: '去记录',
        to: [page, '/pages/patient/patient-bloodpressure-list/patient-bloodpressure-list'],
        isDone: (patient) => pressuresOf(patient).some(({ pressureTime }) => pressureTime.startsWith(today(patient))),
        limit: '每天<b>1</b>次',
      },
      {
        id: 7,
        name: '记录饮食',
        reward: 10,
        rule: '三餐任意一餐',
        button: '去记录',
        to: [page, '/pages/bite/bite-list/bite-list'],
        // An entry for today without any meal period does not count, hence the check of the
        // length.
        isDone: (patient) =>
          dietOf(patient).some(({ ymd, dietPeriods }) => ymd === today(patient) && dietPeriods.length),
      },
      {
        id: 8,
        name: '记录运动',
        reward: 10,
        rule: '饭后散步也算',
        button: '去记录',
        to: [page, '/pages/sport/sport-list/sport-list'],
        isDone: (patient) =>
          sportOf(patient).some(({ ymd, sportProject }) => ymd === today(patient) && sportProject.length),
      },
      {
        id: 10,
        name: '给糖友点个赞',
        reward: 5,
        rule: '在“朵邻”为喜欢的文章点赞',
        button: '去看看',
        to: [tab, '../../../community/community-main/community-main?tabIndex=2'],
        // `praisedBy` gives the time of this patient's praise. For articles they have not praised
        // it gives undefined, which counts as not done.
        isDone: (patient) =>
          communityOf(worldOf(patient)).articles.some(({ praisedBy }) =>
            praisedBy.get(patient.id)?.startsWith(today(patient)),
          ),
      },
      {
        id: 9,
        name: '读一篇控糖文章',
        reward: 5,
        rule: '今天：外出吃饭怎么点菜',
        button: '去阅读',
        to: [webPage, '/local/files/app/task/reading.html'],
        // The day is added when the article's page reports that it was read to its end.
        isDone: (patient) => readingDaysOf(patient).has(today(patient)),
      },
    ],
  },
]

const counselorGroups: readonly Group<Counselor>[] = [
  {
    id: 3,
    name: '每日任务',
    headline: '多一句关心，<b>患者更安心</b>',
    rules: '<p>每项每天奖励一次禾点。</p>',
    isDaily: true,
    tasks: [
      {
        id: 21,
        name: '给患者留言',
        reward: 20,
        rule: '回复或问候任意一位患者',
        button: '去留言',
        to: [tab, '/pages/notify/notify-index'],
        // Only messages that the counselor sent today count, not those received. Checking the
        // members first skips the messages of other people's chats.
        isDone: (counselor) =>
          chatsOf(worldOf(counselor)).all.some(
            ({ members, messages }) =>
              members.includes(counselor.id)
              && messages.some(
                ({ FromUserId, CreateTime }) =>
                  sameId(FromUserId, counselor.id) && CreateTime.startsWith(today(counselor)),
              ),
          ),
      },
    ],
  },
  {
    id: 4,
    name: '工作量任务',
    headline: '本月可<b>额外赚取</b>的工作量',
    rules: '<p>完成后计入本月工作量，每项奖励一次。</p>',
    bringsWorkload: true,
    tasks: [
      {
        id: 31,
        name: '完善个人简介',
        reward: 5,
        rule: '患者选择咨询师时会看到',
        button: '去填写',
        to: [page, '/pages/doctor/info/doctor-info'],
        isDone: (counselor) => !!profileOf(counselor).introduction,
      },
      {
        id: 32,
        name: '预约一场直播患教',
        reward: 40,
        rule: '平台协助您准备课件',
        button: '去预约',
        to: [page, '/pages/doctor/teach-live/teach-live'],
        isDone: (counselor) => reservationsOf(counselor).length > 0,
        limit: '最多<b>40</b>工作量',
      },
    ],
  },
]

/**
 * The cast drops the kind of owner, so the compiler no longer checks it: `isDone` may only be
 * called with the user for whom the groups were picked.
 */
export const groupsFor = (user: User): readonly Group[] =>
  (user.role === '3' ? patientGroups : counselorGroups) as readonly Group[]

export const prizeCategoryOf = ({ bringsWorkload }: Group): number => (bringsWorkload ? workloadPrize : 1)
