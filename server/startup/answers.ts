import { guideEndpoints } from '@/common/guideEndpoints'
import { startupEndpoints } from '@/common/startupEndpoints'
import type { LocalServers } from '../core/localServers'
import { splashAdvertsOf } from './data'

/** What the app asks by itself, whichever screen is open. */
export default function startup({ main, world }: LocalServers) {
  main.anyone.on(startupEndpoints.GetSplashAdvertise, () => splashAdvertsOf(world))

  // The store account of the user's counselor. Counselors get their own.
  main.on(guideEndpoints.QUORVELGetGuideInfo, (_, user) => {
    const counselor = user.role === '1' ? user : world.users.counselorOf(user)
    return counselor ? [{ userId: counselor.adminUserId }] : []
  })
}
