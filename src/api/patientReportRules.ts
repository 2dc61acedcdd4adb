import { getCurrentDay } from '@/common/dateFormat'
import { bodyLimits } from './bodyLimits'
import type { PlanPatientInfo } from './patientInfo'
import type { HomeSchemeReport } from './patientReport'

/** `label` as the form offers it, `word` as the patient's own record says it. */
export const diabetesTypes = [
  { code: 1, label: '1型糖尿病', word: '1型' },
  { code: 2, label: '2型糖尿病', word: '2型' },
  { code: 3, label: '妊娠糖尿病', word: '妊娠型' },
  { code: 4, label: '特殊糖尿病', word: '特殊型' },
  { code: 5, label: '前期与预防', word: '预防' },
] as const

/** For how long somebody has had diabetes. A report keeps the place in this list. */
export const diabetesCourses: readonly string[] = [
  '未确诊',
  '刚确诊/1年内',
  ...Array.from({ length: 29 }, (_, index) => `${index + 2}年`),
  '30年以上',
]

/**
 * `words` mark one in any text; each name in the lists of past illnesses that means a complication has one of them.
 * `picture` lies on the picture host.
 */
export const complications = [
  { code: 1, name: '糖尿病足', words: ['病足'], picture: '/image/2022-02-25/20220225174020_0743.png' },
  { code: 2, name: '眼部并发症', words: ['眼', '视网膜'], picture: '/image/2022-02-25/20220225174048_2578.png' },
  { code: 3, name: '肾脏并发症', words: ['肾'], picture: '/image/2022-02-25/20220225174109_0156.png' },
  {
    code: 4,
    name: '心血管并发症',
    words: ['心血管', '冠心病', '颈动脉', '下肢动脉', '周围血管'],
    picture: '/image/2022-02-25/20220225174128_8759.png',
  },
  { code: 5, name: '脑血管并发症', words: ['脑血管'], picture: '/image/2022-02-25/20220225174146_4336.png' },
  { code: 6, name: '神经病变', words: ['神经'], picture: '/image/2022-02-25/20220225174203_9219.png' },
] as const

/** Words by which a type is known in any text, in the order of the codes. */
const typeWords = ['1型', '2型', '妊娠', '特殊', '预防']

/** The codes of the types that a report names, as it is read or written. */
export const typeCodesIn = (bx: string): string[] =>
  typeWords.flatMap((word, place) => {
    const code = String(place + 1)
    return bx.includes(word) || bx.split(',').includes(code) ? [code] : []
  })

export const isPregnancy = (bx: string): boolean => typeCodesIn(bx).includes('3')

/**
 * For a child and in a pregnancy the general rules on weight, energy, targets and exercise have no ground. Whoever has no age,
 * or one that nobody reaches, may be a child.
 */
export const hasOwnRules = ({ age, bx }: Pick<HomeSchemeReport, 'age' | 'bx'>): boolean =>
  !(age >= 18 && age <= bodyLimits.ageYears.most) || isPregnancy(bx)

/**
 * The codes of the types that a patient's record names. Who is told to prevent diabetes has none yet; but type 1 or a
 * pregnancy stands whatever else is named, since it is what general advice harms.
 */
function processTnblx(text: string): string {
  const codes = typeCodesIn(text)
  if (!codes.includes('5')) return codes.join(',')
  return codes.filter((code) => ['1', '3'].includes(code)).join(',') || '5'
}

const processBc = (label: string): number => Math.max(0, diabetesCourses.indexOf(label))

/** The codes of the complications that a text names, in whatever order it does. */
export const processBfz = (text: string): string =>
  complications
    .filter(({ words }) => words.some((word) => text.includes(word)))
    .map(({ code }) => code)
    .join(',')

/** The complications of a report as it is read: "picture,name" joined by ";". */
export function readComplications(bfz: string): { picture: string; name: string }[] {
  const pairs = bfz.split(';').map((pair) => pair.split(','))
  return pairs.flatMap(([picture = '', name]) => (name ? [{ picture, name }] : []))
}

/** kcal that a day needs for each kilogram of the reference weight. */
const getRatio = (bmi: number): number => (bmi < 18.5 ? 35 : bmi < 24 ? 30 : 25)

interface Body {
  sex: number
  h: number
  BMI: number
  hasOwnRules: boolean
}

/** Whoever is to eat less needs a physician beside him, not a number. */
const leastCalories = 1200

/** kcal that a day needs; 0 where sex, height or BMI do not tell it. */
export function getCalorie({ sex, h, BMI, hasOwnRules }: Body): number {
  if (hasOwnRules || !(BMI > 0)) return 0
  const referenceWeight = [0, 0.9 * (h - 100), 0.9 * (h - 100) - 2.5][sex] ?? 0
  const need = Math.ceil(referenceWeight * getRatio(BMI))
  return need >= leastCalories ? need : 0
}

/** A new report of what is written down of a patient; `dr` is the counselor's name. */
export function reportOf(info: PlanPatientInfo, dr: string): HomeSchemeReport {
  const { mobile, name, sex, age, h, w, bx, bc, bfz } = info
  const { rkxt, lkxt, rcxt2, lcxt2, rxtd, lxtd, thxhdb, szyL, ssyH, tc, tg, ldl } = info
  return {
    ID: '',
    hzbh: mobile,
    mobile,
    name,
    sex: sex === '男' ? 1 : sex === '女' ? 2 : 0,
    age,
    dr,
    h,
    w,
    bx: processTnblx(bx),
    bc: processBc(bc),
    ...{ rkxt, lkxt, rcxt2, lcxt2, rxtd, lxtd, thxhdb, szyL, ssyH, tc, tg, ldl },
    bfz: processBfz(bfz),
    CreateDate: getCurrentDay('yyyy-MM-dd hh:mm:ss'),
    CookBook: '',
  }
}
