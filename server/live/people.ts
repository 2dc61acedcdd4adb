/*
 * Adds the lecturer's account to the world, at the sample counselor's hospital.
 */
import type { World } from '../world/world'

/** Who gives the public lessons. */
export const lecturer = '沃岚健康课堂'

export default function people({ users }: World) {
  const { hospitalId, hospital } = users.sample('counselor')
  users.addCounselor({ name: lecturer, hospitalId, hospital })
}
