import { bodyLimits } from '@/api/bodyLimits'
import type { StoredHomeSchemeReport } from '@/api/patientReport'
import { readComplications, typeCodesIn } from '@/api/patientReportRules'
import { type GlucoseTarget, pregnancyTarget } from '@/api/sugarPlan'
import { type Advice, isHarmedBy } from './harmfulAdvice'

const believable = {
  age: bodyLimits.ageYears,
  h: bodyLimits.heightCm,
  bc: { least: 1, most: 31 }, // years of diabetes; 0 stands for unknown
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

/** What is known of a patient besides the report, which may be old or have been made without it. */
export interface OwnFacts {
  /** The glucose target that the counselor has set; null: none. */
  target: GlucoseTarget | null
  /** As the patient's profile names them. */
  diabetesType: string
  illnesses: string
  /** What the patient has written about illnesses. */
  ownWords: string
}

/**
 * The figures on which the report's statements rest. An unknown one is NaN, and each comparison with NaN is false. So a
 * statement's condition has to say what must be true (`age >= 18`), not what must not be (`!(age < 18)`).
 */
export interface ReportFigures extends Record<Measured, number> {
  sex: number
  /** Those that the report names. */
  complications: ReturnType<typeof readComplications>
  /** Whether the server judges them as normal. Only then does the report call them normal. */
  hasNormalWeight: boolean
  hasNormalPressure: boolean
  /** Whether this advice does the patient no harm. */
  mayRead: (advice: Advice) => boolean
}

const isNormal = (...judgements: readonly (string | null | undefined)[]) =>
  judgements.every((judgement) => judgement?.includes('正常'))

/** `facts`: null if nothing is known besides the report, undefined if they could not be loaded. */
export function figuresOf(report: StoredHomeSchemeReport, facts: OwnFacts | null | undefined): ReportFigures {
  const known = Object.entries(believable).map(([name, { least, most }]) => {
    const given = report[name as Measured] ?? ''
    const value = given === '' ? NaN : Number(given)
    return [name, value >= least && value <= most ? value : NaN]
  })
  const figures = { ...(Object.fromEntries(known) as Record<Measured, number>), sex: Number(report.sex) }
  const types = [report.bx, facts?.diabetesType].join()
  const signs = {
    ...figures,
    types: typeCodesIn(types.replace('非糖尿病', '预防')), // both stand for patients without diabetes
    hasPregnancyTarget: Number(facts?.target?.refer) === pregnancyTarget,
    illnesses: [report.bfz, facts?.illnesses].join(),
    ownWords: facts?.ownWords.trim() ?? '',
    isProfileUnknown: facts === undefined,
  }
  return {
    ...figures,
    complications: readComplications(report.bfz),
    hasNormalWeight: isNormal(report.BMIName),
    hasNormalPressure: isNormal(report.ssyHName, report.szyLName),
    mayRead: (advice) => !isHarmedBy(advice, signs),
  }
}
