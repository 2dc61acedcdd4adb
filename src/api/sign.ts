import { endpoint } from '@/common/endpoint'
import { countOf, isRow, isSet, listOf, numberOf, texts } from './answers'

/** The extra points of some days. Some servers send rows, others a single formatted text. */
export type SignRules = readonly SignRule[] | string
interface SignRule {
  title: string
  value: string
}

/** An activity around signing in, with the page of the app to which it leads. */
interface SignActivity {
  title: string
  link: string
}

/** Gives no rules if the answer is neither rows nor a text. */
function readSignRules(answer: unknown): SignRules {
  if (typeof answer === 'string') return answer
  return Array.isArray(answer) ? answer.filter(isRow).map((row) => texts(row, 'title', 'value')) : []
}

/** The present activity. Servers send one record, or a list of which the first one counts. */
function readSignActivity(answer: unknown): SignActivity | null {
  const activities = [answer].flat().filter(isRow)
  return activities.map((row) => texts(row, 'title', 'link')).find(({ title }) => title) ?? null
}

/** Signing in, which brings 禾点 once a day. The day changes by the servers' clock, wherever the phone is. */
export const signEndpoints = {
  /** Whether the user has signed in today. */
  CheckUserSignedStatus: endpoint.post<void, boolean>('/BBSUserInfo/IsSignin/2.9.3/', (answer) => {
    if (answer === null || answer === undefined) throw new Error('The server has not said whether today is signed')
    return isSet(answer)
  }),
  /** Signs the user in for today; the answer is how many 禾点 this has brought. */
  UserSigned: endpoint.post<void, number>('/BBSUserInfo/BbsSignin/2.9.3/', countOf),
  /** The days of a month on which the user has signed in, such as 1 and 15. `start` is the month: "2021-9". */
  SignRecord: endpoint.post<{ start: string }, number[]>('/BBSUserInfo/SignRecord/2.9.3', (answer) =>
    listOf(answer).flatMap((day) => numberOf(day) ?? []),
  ),
  SignRemark: endpoint.post<void, SignRules>('/BBSUserInfo/SignRemark/2.9.4', readSignRules),
  /** Null if there is no activity now. */
  SignContent: endpoint.post<void, SignActivity | null>('/BBSUserInfo/SignContent/2.9.3', readSignActivity),
}

declare module '@/common/events' {
  interface AppEvents {
    /** The user has signed in for a day ("yyyy-MM-dd", by the servers' clock). */
    SignInSuccess: { day: string }
  }
}
