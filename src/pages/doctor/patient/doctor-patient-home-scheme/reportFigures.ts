import { bodyLimits } from '@/api/bodyLimits'
import type { StoredHomeSchemeReport } from '@/api/patientReport'
import { readComplications } from '@/api/patientReportRules'

const believable = {
  age: { ...bodyLimits.ageYears, least: 1 }, // 0 stands for an age that nobody has given
  h: bodyLimits.heightCm,
  bc: { least: 1, most: 31 }, // 0 stands for one that nobody knows, too
  BMI: bodyLimits.bodyMassIndex,
  rkxt: bodyLimits.glucoseMmolL,
  lkxt: bodyLimits.glucoseMmolL,
  rcxt2: bodyLimits.glucoseMmolL,
  lcxt2: bodyLimits.glucoseMmolL,
  szyL: bodyLimits.diastolicMmHg,
  ssyH: bodyLimits.systolicMmHg,
  tc: bodyLimits.cholesterolMmolL,
  tg: bodyLimits.triglyceridesMmolL,
  ldl: bodyLimits.lipoproteinMmolL,
} as const satisfies Partial<Record<keyof StoredHomeSchemeReport, { least: number; most: number }>>

type Measured = keyof typeof believable

/**
 * The numbers from which a report makes its statements. An unknown one is NaN, to which no comparison applies: so every
 * condition says what must be true, never what must not.
 */
export interface ReportFigures extends Record<Measured, number> {
  sex: number
  hasComplications: boolean
  /** In a pregnancy the rules on weight, energy and exercise have no ground. */
  isPregnant: boolean
  /** As the server judges them: only then does the report call them normal. */
  hasNormalWeight: boolean
  hasNormalPressure: boolean
}

const pregnancyCode = '3'
const isNormal = (...judgements: readonly (string | null | undefined)[]) =>
  judgements.every((judgement) => judgement?.includes('正常'))

export function figuresOf(report: StoredHomeSchemeReport): ReportFigures {
  const known = Object.entries(believable).map(([name, { least, most }]) => {
    const given = report[name as Measured] ?? ''
    const value = given === '' ? NaN : Number(given)
    return [name, value >= least && value <= most ? value : NaN]
  })
  return {
    ...(Object.fromEntries(known) as Record<Measured, number>),
    sex: Number(report.sex),
    hasComplications: readComplications(report.bfz).length > 0,
    isPregnant: report.bx.includes('妊娠') || report.bx.split(',').includes(pregnancyCode),
    hasNormalWeight: isNormal(report.BMIName),
    hasNormalPressure: isNormal(report.ssyHName, report.szyLName),
  }
}
