import { endpoint } from '@/common/endpoint'

/** The user as the shop knows him. */
export interface ShopMember {
  Username: string
  Name: string
}

/** The shop's members. */
export const userInfo = {
  /** Only the first record counts. */
  memberInfo: endpoint.postShop<void, ShopMember[] | null>('/APIMember/GetMemberInfo'),
}
