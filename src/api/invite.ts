import { endpoint } from '@/common/endpoint'
import { countOf, innerRowsOf, numberOf, numbers, rowIfAny, texts } from './answers'
import { amountOf, type Yuan } from './priceUtil'

/** The activity in which friends are invited. */
interface InviteRule {
  ID: number
  /** Title and picture of the card that is shared; may be empty. */
  ShareTitle: string
  ShareIcon: string
  BeginDate: string
  EndDate: string
}

/** Who has registered through an invitation. */
interface InvitedUser {
  /** Address of the head picture. */
  Photo: string
  /** The phone number as the shop shows it to others, with some digits hidden. */
  RegMobile: string
  RegTime: string
}

interface InvitedOrder {
  Photo: string
  RegMobile: string
  OrderCreateDate: string
}

interface Page {
  /** From 1. */
  currpage: number
  pageSize: number
}

/** Some rows, and how many there are in all. */
interface PageOf<Kind> {
  data: Kind[]
  total: number
}

const pageWith =
  <Field extends string>(...fields: Field[]) =>
  (answer: unknown): PageOf<Record<Field, string>> => {
    const row = rowIfAny(answer)
    const data = innerRowsOf(row.data).map((person) => texts(person, ...fields))
    return { data, total: numberOf(row.total) ?? data.length }
  }

/** Inviting friends for a gift. */
export const inviteEndpoints = {
  GetInviteUserList: endpoint.getShop<Page, PageOf<InvitedUser>>(
    '/APIInviterule/GetInviteUserList',
    pageWith('Photo', 'RegMobile', 'RegTime'),
  ),
  GetInviteOrderList: endpoint.getShop<Page, PageOf<InvitedOrder>>(
    '/APIInviterule/GetInviteOrderList',
    pageWith('Photo', 'RegMobile', 'OrderCreateDate'),
  ),
  /** The value of all coupons that the user has earned so far. */
  GetInviteAmount: endpoint.getShop<void, Yuan>('/APIInviterule/GetInviteAmount', amountOf),
  /** The rule that is in force now; null while there is none. */
  GetInviteRule: endpoint.getShop<void, InviteRule | null>('/APIInviterule/GetInviteRule', (answer) => {
    const row = rowIfAny(answer)
    const rule = { ...numbers(row, 'ID'), ...texts(row, 'ShareTitle', 'ShareIcon', 'BeginDate', 'EndDate') }
    return rule.ID ? rule : null
  }),
  /** Records one share and answers its id, by which invited users and their orders are counted. */
  InsertInviteLaunch: endpoint.postShop<{ chanel: string; inviteRuleID: number }, number>(
    '/APIInviterule/InsertInviteLaunch',
    countOf,
  ),
}
