import type { StoredHomeSchemeReport } from '@/api/patientReport'
import { readComplications } from '@/api/patientReportRules'

/** What no living person has is a slip of typing, and 0 stands for a value that nobody has given. */
const believable = {
  age: [1, 120],
  h: [50, 250],
  bc: [0, 31],
  BMI: [8, 100],
  rkxt: [0.5, 60],
  lkxt: [0.5, 60],
  rcxt2: [0.5, 60],
  lcxt2: [0.5, 60],
  szyL: [20, 200],
  ssyH: [40, 300],
  tc: [0.3, 60],
  tg: [0.05, 150],
  ldl: [0.05, 40],
} as const satisfies Partial<Record<keyof StoredHomeSchemeReport, readonly [number, number]>>

type Measured = keyof typeof believable

/**
 * The numbers from which a report makes its statements. An unknown one is NaN, to which no comparison applies: so every
 * condition says what must be true, never what must not.
 */
export interface ReportFigures extends Record<Measured, number> {
  sex: number
  hasComplications: boolean
}

export function figuresOf(report: StoredHomeSchemeReport): ReportFigures {
  const known = Object.entries(believable).map(([name, [least, most]]) => {
    const given = report[name as Measured] ?? ''
    const value = given === '' ? NaN : Number(given)
    return [name, value >= least && value <= most ? value : NaN]
  })
  return {
    ...(Object.fromEntries(known) as Record<Measured, number>),
    sex: Number(report.sex),
    hasComplications: readComplications(report.bfz).length > 0,
  }
}
