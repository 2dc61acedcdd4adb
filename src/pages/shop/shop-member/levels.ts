import type { MemberGrade } from '@/api/growthValue'

type Threshold = Pick<MemberGrade, 'MinPoints'>

/** Where a level stands on the ladder, in per cent of its width. */
const placeOf = (index: number, count: number): number => (count > 1 ? (100 * index) / (count - 1) : 0)

/** The first level that is still ahead of a growth value; -1 when there is none. */
const nextOf = (growth: number, grades: readonly Threshold[]): number =>
  grades.findIndex(({ MinPoints }) => MinPoints > growth)

/** How far a growth value fills the ladder, in whole per cent: each step is as long as any other. */
export function progressOf(growth: number, grades: readonly Threshold[]): number {
  if (!(growth > 0) || !grades.length) return 0
  const next = nextOf(growth, grades)
  const [lower, upper] = [grades[next - 1]?.MinPoints, grades[next]?.MinPoints]
  if (upper === undefined) return 100
  if (lower === undefined) return 0
  return Math.floor(placeOf(next - 1 + (growth - lower) / (upper - lower), grades.length))
}

/** The index of the picture that the page's head shows for a growth value; 0 is that of the lowest level. */
export function headOf(growth: number, grades: readonly Threshold[], pictures: number): number {
  if (!(growth > 0) || !grades.length) return 0
  const next = nextOf(growth, grades)
  return next < 0 ? pictures - 1 : Math.min(Math.max(0, next - 1), pictures - 1)
}

/**
 * What the card of a level says about rising to the next. Levels below the user's own say nothing, nor does the top.
 */
export function riseFrom(index: number, grades: readonly MemberGrade[], ownId: number, growth: number) {
  const [grade, next] = [grades[index], grades[index + 1]]
  if (!grade || !next || grade.ID < ownId) return undefined
  return { missing: Math.max(0, next.MinPoints - growth), name: next.GradeName }
}
