import { registCounselor as endpoints } from '@/api/registCounselor'
import type { LocalServers } from '../core/localServers'

export default function registCounselor({ main, world }: LocalServers) {
  main.on(endpoints.CertReviewProgress, ({ mobile }) => {
    const user = world.users.byLogin(mobile)
    return user?.role === '1' ? user.review : { state: 0, remark: '', msg: '' }
  })
}
