import { complications } from '@/api/patientReportRules'

/**
 * Advice that would plainly harm somebody, and whom: they do not read it. What has no row here, everybody reads. The words in
 * quotes are the report's; all its chapters ask this table alone, by `mayRead`.
 */
export const harmedBy = {
  // On food, weight, exercise, pressure and lipids, and the counselor's usual goals of glucose: they have rules of their own.
  'rules for adults': ['child', 'pregnancy'],

  // "参考范围:4.4~7" and "正常": theirs ends lower. Children with diabetes aim at nearly the same range.
  'glucose range': ['pregnancy', 'no diabetes'],
  // By age and course, up to "7.8~13.9".
  'glucose goals': ['child', 'pregnancy', 'no diabetes', 'type 1'],

  // "饮食运动控制好血糖", tablets, "每周监测2~4次": without insulin type 1 is deadly.
  'treatment of type 2': ['child', 'pregnancy', 'type 1'],
  // "通过饮食和运动，或配合降糖药物，就可以": it may lead those who lack insulin to do without it.
  'a short course is mild': [
    'child',
    'pregnancy',
    'type 1',
    'special or unknown type',
    'ketosis',
    'pancreatic disease',
  ],

  // Running, jumping, ball games and heavy weights.
  exertion: [
    'pregnancy',
    'complication',
    'kidney disease',
    'heart disease',
    'ketosis',
    'other illness',
    'pressure from 180/110',
  ],
  // "多喝水": they may not get rid of it.
  'much water': ['kidney disease', 'heart disease', 'other illness'],
  // Fruit, greens and whole grains: what ill kidneys leave in the blood can stop the heart.
  'much potassium': ['kidney disease'],

  // "1-2年一次": in a pregnancy, eyes are looked at every few months.
  'rare eye checks': ['pregnancy'],
} as const satisfies Record<string, readonly Condition[]>

export type Advice = keyof typeof harmedBy

/** What tells of a patient's conditions. */
export interface Signs {
  /** 1 male, 2 female. */
  sex: number
  /** Years; NaN where nobody knows it, as with the pressures. */
  age: number
  ssyH: number
  szyL: number
  /** The codes of all types of diabetes that the report and the profile name. */
  types: readonly string[]
  hasPregnancyTarget: boolean
  /** All that the report and the profile name. */
  illnesses: string
  /** What the patient has written about illnesses. */
  ownWords: string
  /** The profile could not be loaded. It may name type 1, a pregnancy and any illness. */
  isProfileUnknown: boolean
}

type Recognise = (signs: Signs) => boolean

/** "无肾病", "否认慢性肾病" */
const noKidneyDisease = /(无|没有|否认)(慢性|糖尿病)?肾/g

const mentions =
  (...words: readonly string[]): Recognise =>
  ({ illnesses, ownWords, isProfileUnknown }) => {
    const text = [illnesses, ownWords.replace(noKidneyDisease, '')].join()
    return isProfileUnknown || words.some((word) => text.includes(word))
  }

/** "无", "没有其他病史。", "否认特殊病史" */
const noIllness = /^((暂?无|没有?|否认)(其[他它]|特殊|以往|既往)*(疾?病史?|并发症)?)?[\s。.，,、/-]*$/

const oldestMother = 55

/** How each condition is recognised. */
const conditions = {
  child: ({ age }) => !(age >= 18), // somebody of unknown age may be one
  // The report may name the type that a woman had before.
  pregnancy: (signs) =>
    signs.types.includes('3')
    || signs.hasPregnancyTarget
    || (signs.sex !== 1 && !(signs.age > oldestMother) && mentions('孕')(signs)),

  'type 1': ({ types, isProfileUnknown }) => isProfileUnknown || types.includes('1'),
  'special or unknown type': ({ types }) => !types.length || types.includes('4'),
  'no diabetes': ({ types }) => types.join() === '5',

  complication: mentions(...complications.flatMap(({ words }) => words)),
  'kidney disease': mentions('肾', '透析', '血透', '腹透', '尿毒症', 'CKD', 'ckd'),
  'heart disease': mentions('冠心病', '心血管', '心脏', '心衰', '心力衰竭'),
  'pancreatic disease': mentions('胰腺'),
  ketosis: mentions('酮'),
  // "其他" is ticked, or the patient has written something, which may be anything: "装了起搏器".
  'other illness': ({ illnesses, ownWords, isProfileUnknown }) =>
    isProfileUnknown || illnesses.includes('其他') || !noIllness.test(ownWords),
  'pressure from 180/110': ({ ssyH, szyL }) => ssyH >= 180 || szyL >= 110,
} satisfies Record<string, Recognise>

type Condition = keyof typeof conditions

export const isHarmedBy = (advice: Advice, signs: Signs): boolean =>
  harmedBy[advice].some((condition) => conditions[condition](signs))
