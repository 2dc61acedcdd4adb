import { userInfo as endpoints } from '@/api/userInfo'
import type { LocalServers } from '../core/localServers'

export default function userInfo({ shop }: LocalServers) {
  shop.on(endpoints.memberInfo, (_, user) => [{ Username: `tangyou_${user.shopUserId}`, Name: user.name }])
}
