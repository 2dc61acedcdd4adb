import { inviteEndpoints } from '@/api/invite'
import type { LocalServers } from '../core/localServers'

export default function invite({ shop, world }: LocalServers) {
  shop.onGet(inviteEndpoints.GetInviteRule, () => ({ ID: 71 }))
  shop.on(inviteEndpoints.InsertInviteLaunch, () => world.nextId())
}
