import { membershipEndpoints } from '@/api/membership'
import type { LocalServers } from '../core/localServers'
import { membershipOf } from './data'

export default function membership({ newApi }: LocalServers) {
  newApi.onGet(membershipEndpoints.getUserPlusMembership, (_, user) => membershipOf(user).present)
  newApi.onGet(membershipEndpoints.canOpenActivity, (_, user) => user.role === '3')
}
