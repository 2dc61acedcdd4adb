import { bodyLimits } from '@/api/bodyLimits'
import type { StoredHomeSchemeReport } from '@/api/patientReport'
import { hasOwnRules, isPregnancy, readComplications, typeCodesIn } from '@/api/patientReportRules'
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
  /** As the patient's profile names them, the illnesses also in his own words. */
  diabetesType: string
  illnesses: string
}

/**
 * How people themselves call illnesses of heart, vessels, brain, eyes, kidneys and feet. Who writes that he has none of them
 * is met, too: gentle exercise harms nobody.
 */
const ownWords =
  /[心脑脉瓣梗栓眼视盲肾足脚]|房颤|早搏|起搏|支架|搭桥|血管|中风|卒中|偏瘫|黄斑|玻璃体|白内障|失明|透析|尿毒|尿蛋白|蛋白尿|神经/
/** Of whom much water may be too much. */
const littleWater = /肾|透析|尿毒|尿蛋白|蛋白尿|心衰|心力衰竭|心功能/

/**
 * The numbers from which a report makes its statements. An unknown one is NaN, to which no comparison applies: so every
 * condition says what must be true, never what must not.
 */
export interface ReportFigures extends Record<Measured, number> {
  sex: number
  /** Those that the report names. */
  complications: ReturnType<typeof readComplications>
  /** Whether the report or the patient's profile names any. */
  hasComplications: boolean
  mayDrinkMuch: boolean
  mayBePregnant: boolean
  /** Who is or may be a child, or pregnant. */
  hasOwnRules: boolean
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
  const mayBePregnant = (isUnknown && sex !== 1) || isPregnancy(bx) || Number(facts?.target?.refer) === pregnancyTarget
  const illnesses = [report.bfz, facts?.illnesses].join()
  return {
    ...(Object.fromEntries(known) as Record<Measured, number>),
    sex,
    complications: readComplications(report.bfz),
    hasComplications: isUnknown || !!report.bfz || ownWords.test(illnesses),
    mayDrinkMuch: !isUnknown && !littleWater.test(illnesses),
    mayBePregnant,
    hasOwnRules: mayBePregnant || hasOwnRules({ age: report.age, bx }),
    needsInsulin: isUnknown || needsInsulin(bx),
    hasNormalWeight: isNormal(report.BMIName),
    hasNormalPressure: isNormal(report.ssyHName, report.szyLName),
  }
}
