import { endpoint } from '@/common/endpoint'
import {
  countOf,
  idOf,
  innerRowsOf,
  isSet,
  isYes,
  numberOf,
  numbers,
  type Row,
  rowOf,
  rowsOf,
  textOf,
  texts,
} from './answers'
import type { Yuan } from './priceUtil'

/** Tasks that bring 禾点 or workload. */
export interface TaskGroup {
  groupId: number | string
  groupName: string
  /** Formatted text above the group. */
  title: string
  /** See `workloadPrize`. */
  groupPrizeCategory: number
  tasks: TaskItem[]
}

/** `groupPrizeCategory` of tasks that bring a counselor workload. */
export const workloadPrize = 4

export interface TaskItem {
  taskId: number
  taskName: string
  /** The whole reward, and a small picture for it. */
  total_reward_description: string
  total_reward_img: string
  /** Formatted text. */
  rule: string
  /** Empty for no button. */
  go_button_name: string
  isComplete: boolean
  /** See `taskJumps`. */
  go_page_context_id: number
  /** A web address or the path of a page in the app. The path may be relative to that of the task centre. */
  go_page_path: string
  /** Formatted text about how much the task can bring; null for none. */
  rewardUpperLimitContent: string | null
}

/** `go_page_context_id`: where a task is done. */
export const taskJumps = { page: 1, webPage: 2, tab: 4 } as const

/** A task that was done since the user was last told. */
export interface TaskCompletion {
  name: string
  rewardMessage: string
}

/** `signState` of a day. Days with 3 or 4 are still to come. */
export const signStates = { signed: 1, missed: 2 } as const

interface SignWeekDay {
  signState: number
  /** 禾点 that the day brings. */
  integral: number
  isToday: boolean
  weekName: string
}

export interface WeekSignRecord {
  /** Signed days of the month. */
  signDays: number
  signWeek: SignWeekDay[]
}

export interface UserScore {
  integral: number
  /** Whether the value in money is shown. */
  showExchange: boolean
  exchange: Yuan
}

/** A product that 禾点 can pay a part of. */
export interface PointsProduct {
  ID: number
  Title: string
  /** The lowest price. */
  Cash: Yuan
  ProBigImg: string
  /** A text that names, after "：", the amount that points can pay. */
  PromoLanguage: string
}

const readTask = (row: Row): TaskItem => ({
  ...numbers(row, 'taskId', 'go_page_context_id'),
  ...texts(row, 'taskName', 'total_reward_description', 'total_reward_img', 'rule', 'go_button_name', 'go_page_path'),
  isComplete: isSet(row.isComplete),
  rewardUpperLimitContent: typeof row.rewardUpperLimitContent === 'string' ? row.rewardUpperLimitContent : null,
})

const readGroup = (row: Row): TaskGroup => ({
  ...texts(row, 'groupName', 'title'),
  groupId: idOf(row.groupId),
  groupPrizeCategory: numberOf(row.groupPrizeCategory) ?? 0,
  tasks: innerRowsOf(row.tasks).map(readTask),
})

const readWeek = (answer: unknown): WeekSignRecord => {
  const row = rowOf(answer)
  return {
    signDays: countOf(row.signDays),
    signWeek: innerRowsOf(row.signWeek).map((day) => ({
      ...numbers(day, 'signState', 'integral'),
      ...texts(day, 'weekName'),
      isToday: isYes(day.isToday),
    })),
  }
}

/** The task centre; signing in has a table of its own, `signEndpoints`. */
export const taskEndpoints = {
  /** `version` is that of the installed resources. */
  tasklist: endpoint.getNew<{ version: string }, TaskGroup[]>('/TaskCentre/tasklist/', (answer) =>
    rowsOf(answer).map(readGroup),
  ),
  getTaskCompleteRemind: endpoint.getNew<void, TaskCompletion[]>('/TaskCentre/getTaskCompleteRemind/', (answer) =>
    rowsOf(answer).map((row) => texts(row, 'name', 'rewardMessage')),
  ),
  /** 禾点 that can still be earned today. */
  countTodayWaitIntegral: endpoint.getNew<void, number>('/TaskCentre/countTodayWaitIntegral', countOf),
  /** Formatted text. */
  getGroupRule: endpoint.getNew<{ groupid: number | string }, string>('/TaskCentre/getGroupRule', textOf),
  getRecIntegralProList: endpoint.postShop<void, PointsProduct[]>('/APIProduct/GetRecIntegralProList', (answer) =>
    rowsOf(answer).map((row) => ({
      ...numbers(row, 'ID'),
      ...texts(row, 'Title', 'Cash', 'ProBigImg', 'PromoLanguage'),
    })),
  ),
  getWeekSignRecord: endpoint.post<void, WeekSignRecord>('/BBSUserInfo/getWeekSignRecord/2.9.3', readWeek),
  getUserScore: endpoint.post<void, UserScore>('/BBSUserInfo/getUserScore/2.9.3', (answer) => {
    const row = rowOf(answer)
    return { integral: countOf(row.integral), ...texts(row, 'exchange'), showExchange: isYes(row.showExchange) }
  }),
  /** 禾点 that signing in today brings. */
  GetTodayUserSignedIntegral: endpoint.post<void, number>('/BBSUserInfo/GetTodayUserSignedIntegral/2.9.3', countOf),
}
