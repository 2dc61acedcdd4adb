import { endpoint } from '@/common/endpoint'
import { isYes, numberOf, rowsOf, textOf } from './answers'

/** One kind of message with the channels through which it can come. */
export interface MessageSubscription {
  id: number
  name: string
  ways: SubscriptionChannel[]
}

export interface SubscriptionChannel {
  /** 1 system notice, 2 message in the app, 3 WeChat; the server may name others. */
  id: number
  name: string
  /** The user has subscribed. */
  sub: boolean
}

interface SubscriptionChange {
  messageid: number
  channelid: number
  sub: boolean
}

const readSubscriptions = (answer: unknown): MessageSubscription[] =>
  rowsOf(answer).map(({ id, name, ways }) => ({
    id: numberOf(id) ?? 0,
    name: textOf(name),
    ways: rowsOf(ways).map((way) => ({
      id: numberOf(way.id) ?? 0,
      name: textOf(way.name),
      sub: isYes(way.sub),
    })),
  }))

/** Reads the subscriptions and changes one channel: first for counselors, then for patients. */
export const subscriptionEndpoints = {
  getConsultantMessageSubSetting: endpoint.getNew<void, MessageSubscription[]>(
    '/MyHome/getConsultantMessageSubSetting',
    readSubscriptions,
  ),
  setConsultantMessageSubSetting: endpoint.postNew<SubscriptionChange, void>('/MyHome/setConsultantMessageSubSetting'),
  getPatientMessageSubSetting: endpoint.getNew<void, MessageSubscription[]>(
    '/MyHome/getPatientMessageSubSetting',
    readSubscriptions,
  ),
  setPatientMessageSubSetting: endpoint.postNew<SubscriptionChange, void>('/MyHome/setPatientMessageSubSetting'),
}
