import type { NumberLimits } from '@/common/typedNumber'
import { numberOf } from './answers'

type Limits = Required<Pick<NumberLimits, 'least' | 'most'>> & NumberLimits

/** The values that a living person can have. Anything outside of them is a typing mistake. */
export const bodyLimits = {
  ageYears: { least: 0, most: 120, decimals: 0 },
  heightCm: { least: 50, most: 250 },
  weightKg: { least: 2, most: 500 },
  waistCm: { least: 30, most: 250 },
  bodyMassIndex: { least: 8, most: 100 },
  glucoseMmolL: { least: 0.5, most: 60 },
  /** HbA1c. */
  glycatedPercent: { least: 2, most: 25 },
  systolicMmHg: { least: 40, most: 300, decimals: 0 },
  diastolicMmHg: { least: 20, most: 200, decimals: 0 },
  cholesterolMmolL: { least: 0.3, most: 60 },
  triglyceridesMmolL: { least: 0.05, most: 150 },
  lipoproteinMmolL: { least: 0.05, most: 40 },
  urineAlbumin: { least: 0, most: 10_000 },
  /** Of one kind of food in one meal, mostly in g. */
  foodAmount: { least: 0, most: 5000 },
  /** Of one injection. */
  insulinUnits: { least: 0.1, most: 300 },
  /** Of one day. */
  exerciseMinutes: { least: 0, most: 1440 },
} as const satisfies Record<string, Limits>

type Pressures = readonly [systolic: unknown, diastolic: unknown]

/**
 * Tells the user if they have typed each pressure in the other's field: the systolic one is always higher. Pressures
 * that are already `stored` in this way may stay.
 */
export function pressuresFault(typed: Pressures, stored: Pressures = [0, 0]): string | undefined {
  const [high = 0, low = 0] = typed.map(numberOf)
  const isStored = numberOf(stored[0]) === high && numberOf(stored[1]) === low
  return high && low && high <= low && !isStored ? '收缩压应高于舒张压' : undefined
}
