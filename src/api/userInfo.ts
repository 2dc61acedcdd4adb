import { endpoint } from '@/common/endpoint'
import { rowsOf, textOf } from './answers'

/** The user as the shop knows him. */
interface ShopMember {
  Username: string
  Name: string
}

/** The shop's members. */
export const userInfo = {
  /** Only the first record counts. */
  memberInfo: endpoint.postShop<void, ShopMember[]>('/APIMember/GetMemberInfo', (answer) =>
    rowsOf(answer).map(({ Username, Name }) => ({ Username: textOf(Username), Name: textOf(Name) })),
  ),
}
