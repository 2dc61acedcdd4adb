import { freeOrderEndpoints } from '@/api/freeOrder'
import type { LocalServers } from '../core/localServers'

export default function freeOrder({ store }: LocalServers) {
  store.counselors.onGet(freeOrderEndpoints.GetAdminUserFreeOrder, () => ({ ID: 0 }))
}
