import { bodyLimits } from '@/api/bodyLimits'
import type { StoredHomeSchemeReport } from '@/api/patientReport'
import { hasOwnRules, isPregnancy, processBfz, readComplications, typeCodesIn } from '@/api/patientReportRules'
import { type GlucoseTarget, pregnancyTarget } from '@/api/sugarPlan'

const believable = {
  age: bodyLimits.ageYears,
  h: bodyLimits.heightCm,
  bc: { least: 1, most: 31 }, // 0 stands for one that nobody knows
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

/** What is known of a patient besides his report, which may be old or have been made without it. */
export interface OwnFacts {
  /** What the counselor has set; null: nothing. */
  target: GlucoseTarget | null
  /** As the patient's profile names them. */
  diabetesType: string
  illnesses: string
  /** What he has written about his illnesses himself. */
  ownWords: string
}

/**
 * Whoever writes something else may have any illness, under any name: "血透", "CKD3期", "装了起博器". Gentle exercise harms
 * nobody.
 */
const noIllness = /^((暂?无|没有?)(其[他它])?(疾?病史?|并发症)?)?[\s。.，,、/-]*$/

const oldestMother = 55

/**
 * The numbers from which a report makes its statements. An unknown one is NaN, to which no comparison applies: so every
 * condition says what must be true, never what must not.
 */
export interface ReportFigures extends Record<Measured, number> {
  sex: number
  /** Those that the report names. */
  complications: ReturnType<typeof readComplications>
  /** Whether the report or the patient's profile names any, or may do so. */
  hasComplications: boolean
  mayDrinkMuch: boolean
  mayBePregnant: boolean
  /** Who is or may be a child, or pregnant. */
  hasOwnRules: boolean
  hasDiabetes: boolean
  /** Whoever has type 1 dies without insulin. Undefined: no type tells. */
  needsInsulin: boolean | undefined
  /** As the server judges them: only then does the report call them normal. */
  hasNormalWeight: boolean
  hasNormalPressure: boolean
}

/** Whether the rules for type 2 fit: they do where no other type is known. */
export const fitsType2 = ({ needsInsulin, hasOwnRules }: ReportFigures): boolean => !needsInsulin && !hasOwnRules

function needsInsulin(bx: string): boolean | undefined {
  const codes = typeCodesIn(bx)
  if (codes.includes('1')) return true
  return codes.length > 0 && codes.every((code) => ['2', '5'].includes(code)) ? false : undefined
}

const isNormal = (...judgements: readonly (string | null | undefined)[]) =>
  judgements.every((judgement) => judgement?.includes('正常'))

/**
 * A pregnancy may be told by the profile or by the target alone, where the report names the diabetes that the woman had before.
 * As long as these facts are not known (undefined), she may be pregnant, and whoever is not may be ill or have type 1.
 */
export function figuresOf(report: StoredHomeSchemeReport, facts: OwnFacts | null | undefined): ReportFigures {
  const known = Object.entries(believable).map(([name, { least, most }]) => {
    const given = report[name as Measured] ?? ''
    const value = given === '' ? NaN : Number(given)
    return [name, value >= least && value <= most ? value : NaN]
  })
  const bx = [report.bx, facts?.diabetesType].join()
  const sex = Number(report.sex)
  const isUnknown = facts === undefined
  const ownWords = facts?.ownWords.trim() ?? ''
  const mayBeIll = isUnknown || !noIllness.test(ownWords)
  const illnesses = processBfz([report.bfz, facts?.illnesses].join())
  const mayBePregnant =
    isPregnancy(bx)
    || Number(facts?.target?.refer) === pregnancyTarget
    || (sex !== 1 && !(report.age > oldestMother) && (isUnknown || ownWords.includes('孕')))
  return {
    ...(Object.fromEntries(known) as Record<Measured, number>),
    sex,
    complications: readComplications(report.bfz),
    hasComplications: mayBeIll || !!report.bfz || !!illnesses,
    mayDrinkMuch: !mayBeIll && !illnesses.includes('3'), // ill kidneys may not get rid of much water
    mayBePregnant,
    hasOwnRules: mayBePregnant || hasOwnRules({ age: report.age, bx }),
    hasDiabetes: typeCodesIn(bx.replace('非糖尿病', '预防')).join() !== '5',
    needsInsulin: isUnknown || needsInsulin(bx),
    hasNormalWeight: isNormal(report.BMIName),
    hasNormalPressure: isNormal(report.ssyHName, report.szyLName),
  }
}
