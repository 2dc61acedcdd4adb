import { endpoint } from '@/common/endpoint'
import type { BbsuserId } from '@/common/ids'
import { countOf, figures, isRow, isYes, numberOf, numbers, type Row, rowOf, rowsOf, texts } from './answers'

/** How many sign-ins somebody has collected for a glucose meter. */
export interface SignFissionInfo {
  /** The rules, as rich text. */
  rule_des: string
  /** The activity is over. */
  is_expire: boolean
  /** Whether the logged-in user has helped this friend today; only `speed` says it. */
  is_speed: boolean
  /** The sign-ins so far, including those of friends, and how many the meter needs. */
  userprogress: { current: number; total: number; isComplete: boolean; isReward: boolean }
  /** The text of the sign button, how many times a sign-in counts, and the dates between which one can sign. */
  button: { button_name: string; reward_progress: string; start_at: string; end_at: string }
  /** The sign-ins that today has brought, and the most that one day can bring. */
  today: { current: number; total: number; is_sign: boolean }
}

/** What a guest sees. */
export const newSignFission: SignFissionInfo = {
  rule_des: '',
  is_expire: false,
  is_speed: false,
  userprogress: { current: 0, total: 365, isComplete: false, isReward: false },
  button: { button_name: '立即签到', reward_progress: '2', start_at: '', end_at: '' },
  today: { current: 0, total: 10, is_sign: false },
}

/** A friend's help. */
export interface HelpRecord {
  id?: number
  /** May be empty. */
  speed_user_img: string
  speed_user_name: string
  created_at: string
  /** Sign-ins that it has brought. */
  speed_progress?: number
}

function readInfo(answer: unknown): SignFissionInfo {
  const row = rowOf(answer)
  const part = (name: string): Row => (isRow(row[name]) ? row[name] : {})
  const [progress, button, today] = [part('userprogress'), part('button'), part('today')]
  return {
    ...texts(row, 'rule_des'),
    is_expire: isYes(row.is_expire),
    is_speed: isYes(row.is_speed),
    userprogress: {
      current: countOf(progress.current),
      total: countOf(progress.total),
      isComplete: isYes(progress.isComplete),
      isReward: isYes(progress.isReward),
    },
    button: texts(button, 'button_name', 'reward_progress', 'start_at', 'end_at'),
    today: {
      ...numbers(today, 'current'),
      total: numberOf(today.total) ?? newSignFission.today.total,
      is_sign: isYes(today.is_sign),
    },
  }
}

/** Friends help each other to collect sign-ins; a user who has enough of them gets a coupon for a glucose meter. */
export const signFissionEndpoints = {
  xty: endpoint.get<{ client: 'app' }, SignFissionInfo>('/Temporary/2022/sign/xty', readInfo),
  /** The progress of a friend. */
  speed: endpoint.get<{ id: BbsuserId }, SignFissionInfo>('/Temporary/2022/sign/speed', readInfo),
  /** Who has helped the user; `page` is from 1. */
  sppedRecord: endpoint.get<{ page: number; size: number }, HelpRecord[]>(
    '/Temporary/2022/sign/sppedRecord',
    (answer) =>
      rowsOf(answer).map((row) => ({
        ...figures(row, 'id', 'speed_progress'),
        ...texts(row, 'speed_user_img', 'speed_user_name', 'created_at'),
      })),
  ),
  /** Signs the user in for today; the answer is how many sign-ins this counts for. */
  sign: endpoint.post<{ client: 'app' }, number>('/Temporary/2022/sign/sign', countOf),
  /** Helps a friend; the answer is how many sign-ins the friend has got by this. */
  setSpeed: endpoint.post<{ id: BbsuserId }, number>('/Temporary/2022/sign/setSpeed', countOf),
  /** Claims the coupon. */
  getPrize: endpoint.post('/Temporary/2022/sign/getPrize'),
}
