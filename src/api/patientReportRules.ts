import { getCurrentDay } from '@/common/dateFormat'
import type { PlanPatientInfo } from './patientInfo'
import type { HomeSchemeReport } from './patientReport'

/** `label` is the text in the form, `word` the one in the patient's own record. */
export const diabetesTypes = [
  { code: 1, label: '1型糖尿病', word: '1型' },
  { code: 2, label: '2型糖尿病', word: '2型' },
  { code: 3, label: '妊娠糖尿病', word: '妊娠型' },
  { code: 4, label: '特殊糖尿病', word: '特殊型' },
  { code: 5, label: '前期与预防', word: '预防' },
] as const

/** For how long somebody has had diabetes. A report stores the index in this list. */
export const diabetesCourses: readonly string[] = [
  '未确诊',
  '刚确诊/1年内',
  ...Array.from({ length: 29 }, (_, index) => `${index + 2}年`),
  '30年以上',
]

/**
 * A text names a complication if it contains one of its `words`. They match the names in the lists of past illnesses.
 * `picture` is a path on the picture host.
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

/** One word for each type of diabetes, in the order of the codes. A text that contains the word names the type. */
const typeWords = ['1型', '2型', '妊娠', '特殊', '预防']

/** The codes of the types that a report names, whether they are written as words or as codes. */
export const typeCodesIn = (bx: string): string[] =>
  typeWords.flatMap((word, place) => {
    const code = String(place + 1)
    return bx.includes(word) || bx.split(',').includes(code) ? [code] : []
  })

/**
 * The codes of the types that a patient's record names. "预防" (prevention) means no diabetes yet, so types 2 and 4 are
 * dropped beside it. Type 1 and pregnancy replace "预防", since general advice would harm these patients.
 */
function processTnblx(text: string): string {
  const codes = typeCodesIn(text)
  if (!codes.includes('5')) return codes.join(',')
  return codes.filter((code) => ['1', '3'].includes(code)).join(',') || '5'
}

const processBc = (label: string): number => Math.max(0, diabetesCourses.indexOf(label))

/** The codes of the complications that a text names, in ascending order. */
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

/** kcal a day for each kilogram of the reference weight. */
const getRatio = (bmi: number): number => (bmi < 18.5 ? 35 : bmi < 24 ? 30 : 25)

interface Body {
  sex: number
  h: number
  BMI: number
}

/** kcal a day. The app never recommends less: people who should eat less need a physician. */
const leastCalories = 1200

/** The kcal that somebody needs a day. 0 if sex, height or BMI are missing, or if the need is below `leastCalories`. */
export function getCalorie({ sex, h, BMI }: Body): number {
  if (!(BMI > 0)) return 0
  const referenceWeight = [0, 0.9 * (h - 100), 0.9 * (h - 100) - 2.5][sex] ?? 0
  const need = Math.ceil(referenceWeight * getRatio(BMI))
  return need >= leastCalories ? need : 0
}

/** A new report from a patient's stored data. `dr` is the counselor's name. */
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
