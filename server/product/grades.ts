import { perOwner } from '../world/collections'
import { isNew, type User } from '../world/users'

/** A buyer's level: from the second one up he pays less and earns more 禾点. */
export interface Grade {
  name: string
  /** False for those who pay what everybody pays. */
  isMember: boolean
  /** The price in tenths: 9.5 takes 5 % off. */
  tenths: number
  pointsMultiple: number
}

export const grades = {
  everybody: { name: '普通会员', isMember: false, tenths: 10, pointsMultiple: 1 },
  silver: { name: '银卡会员', isMember: true, tenths: 9.5, pointsMultiple: 1.2 },
  gold: { name: '金卡会员', isMember: true, tenths: 9, pointsMultiple: 1.5 },
} satisfies Record<string, Grade>

const keptGradeOf = perOwner((user: User): { grade: Grade } => ({
  grade: user.role === '3' && !isNew(user) ? grades.silver : grades.everybody,
}))

export const gradeOf = (user: User | undefined): Grade => (user ? keptGradeOf(user).grade : grades.everybody)

export function setGrade(user: User, grade: Grade) {
  keptGradeOf(user).grade = grade
}
