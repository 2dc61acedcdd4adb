import { guideEndpoints } from '@/common/guideEndpoints'
import { startupEndpoints } from '@/common/startupEndpoints'
import type { LocalServers } from '../core/localServers'
import { splashAdvertsOf } from './data'

/** What the app's own services ask, whichever screen stands. */
export default function startup({ main, world }: LocalServers) {
  main.anyone.on(startupEndpoints.GetSplashAdvertise, () => splashAdvertsOf(world))

  // A counselor's own store account, a patient's that of the bound counselor.
  main.on(guideEndpoints.QUORVELGetGuideInfo, (_, user) => {
    const counselor = user.role === '1' ? user : world.users.counselorOf(user)
    return counselor ? [{ userId: counselor.adminUserId }] : []
  })
}
