import { perOwner } from '../world/collections'
import { isNew, type User } from '../world/users'

/** A buyer's level. From the third one up, buyers pay less and earn more 禾点. */
interface Grade {
  id: number
  name: string
  /** The growth value at which the level begins. */
  from: number
  /** False for those who pay what everybody pays. */
  isMember: boolean
  /** The price in tenths: 9.5 takes 5 % off. */
  tenths: number
  pointsMultiple: number
}

/** From the lowest up. */
export const grades = [
  { id: 1, name: '注册会员', from: 0, isMember: false, tenths: 10, pointsMultiple: 1 },
  { id: 2, name: '普通会员', from: 100, isMember: false, tenths: 10, pointsMultiple: 1 },
  { id: 3, name: '银牌会员', from: 900, isMember: true, tenths: 9.5, pointsMultiple: 1.2 },
  { id: 4, name: '金牌会员', from: 4000, isMember: true, tenths: 9, pointsMultiple: 1.5 },
  { id: 5, name: '钻石会员', from: 5000, isMember: true, tenths: 8.8, pointsMultiple: 2 },
] as const satisfies readonly Grade[]

/** The growth value that a user has collected in the shop. It decides their level. */
export const growthOf = perOwner((user: User) => ({ value: user.role === '3' && !isNew(user) ? 1860 : 0 }))

export function gradeOf(user: User | undefined): Grade {
  const { value } = user ? growthOf(user) : { value: 0 }
  return grades.findLast(({ from }) => value >= from) ?? grades[0]
}
