import type { Medal } from '@/api/medal'
import { perOwner } from '../world/collections'
import { isNew, type User } from '../world/users'

const img = '/static/glucose/doctor_patient_detail_standard_green.png'

export const medalsOf = perOwner((user: User): Medal[] => {
  if (isNew(user)) return []
  const medals = [{ id: 1, title: '坚持记录', img }]
  return user.role === '1' ? [...medals, { id: 2, title: '热心解答', img }] : medals
})
