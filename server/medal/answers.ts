import { medal as medalEndpoints } from '@/api/medal'
import type { LocalServers } from '../core/localServers'
import { medalsOf } from './data'

export default function medal({ newApi }: LocalServers) {
  newApi.onGet(medalEndpoints.getYearMedal, (_, user) => medalsOf(user))
}
