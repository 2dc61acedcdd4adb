import { endpoint } from './endpoint'
import type { AdminUserId } from './ids'

export const guideEndpoints = {
  /** The counselor records of the logged-in user; the first one's `userId` is the admin user id of the store server. */
  QUORVELGetGuideInfo: endpoint.post<void, { userId?: AdminUserId }[]>('/DoctorInfo/Consultant/2.9.3/', (answer) =>
    Array.isArray(answer) ? answer.filter(Boolean) : [],
  ),
}
