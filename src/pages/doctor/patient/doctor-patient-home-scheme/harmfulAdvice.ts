import { complications } from '@/api/patientReportRules'

/**
 * Advice that would plainly harm patients with certain conditions, who therefore do not read it. Everybody reads advice
 * that has no row here. All chapters of the report ask this table, by `mayRead`. The words in quotes are the report's.
 * `conditions`, below, says how each condition is recognised.
 */
export const harmedBy = {
  // Advice on food, weight, exercise, blood pressure and lipids, and the counselor's usual glucose targets: for
  // children and in a pregnancy, other rules apply.
  'rules for adults': ['child', 'pregnancy'],

  // "参考范围:4.4~7" and "正常": for these patients the normal range ends lower. For children with diabetes it is nearly the
  // same.
  'glucose range': ['pregnancy', 'no diabetes'],
  // Goals by age and years of diabetes, up to "7.8~13.9": these patients need stricter ones.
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
  // "健身走（90-100米/分钟）": a sore that is walked on does not heal.
  'brisk walking': ['foot disease'],

  // "多喝水": their bodies may not get rid of the water.
  'much water': ['kidney disease', 'heart disease', 'other illness'],
  // Fruit, greens and whole grains: ill kidneys leave the potassium in the blood, which can stop the heart. The menus
  // are not checked, since the server chooses them.
  'much potassium': ['kidney disease'],

  // "1-2年一次": in a pregnancy, eyes are looked at every few months.
  'rare eye checks': ['pregnancy'],
} as const satisfies Record<string, readonly Condition[]>

export type Advice = keyof typeof harmedBy

/** The facts by which a patient's conditions are recognised. */
export interface Signs {
  /** 1 male, 2 female. */
  sex: number
  /** Years; NaN if unknown, as are the two blood pressures below. */
  age: number
  ssyH: number
  szyL: number
  /** The codes of all types of diabetes that the report and the profile name. */
  types: readonly string[]
  hasPregnancyTarget: boolean
  /** All illnesses that the report and the profile name. */
  illnesses: string
  /** What the patient has written about illnesses. */
  ownWords: string
  /** The profile could not be loaded. It may name type 1, a pregnancy and any illness. */
  isProfileUnknown: boolean
}

type Recognise = (signs: Signs) => boolean

/** Finds "不孕", "避孕" and "没有怀孕", but neither "未孕检" nor "无孕吐", which are written in a pregnancy. */
const notPregnant = /(不|避|未)孕(?!检)|(未|没有?|无|否认)怀孕(?!期)/g

/** Fits "无", "没有其他病史" and "否认冠心病、肾病", but neither "无尿" nor "没有肾功能". */
const denial =
  /^(暂?无|没有?|否认)(其[他它]|特殊|以往|既往|慢性|高血压|糖尿病|冠心病|心脏病|肾脏?病|疾病|病|史|并发症|[、和或及])*$/

/** What patients have written about illnesses; empty if they only say that they have none. */
function toldIn(ownWords: string): string {
  const told = ownWords.replace(notPregnant, '')
  const parts = told.split(/[\s。.，,；;/-]+/).filter(Boolean)
  return parts.every((part) => denial.test(part)) ? '' : told
}

const mentions =
  (...words: readonly string[]): Recognise =>
  ({ illnesses, ownWords, isProfileUnknown }) => {
    const text = [illnesses, toldIn(ownWords)].join().toUpperCase()
    return isProfileUnknown || words.some((word) => text.includes(word))
  }

const oldestMother = 55

/**
 * How each condition is recognised. A word too many hides a piece of advice; a word too few may cost somebody's health.
 */
const conditions = {
  child: ({ age }) => !(age >= 18), // somebody of unknown age may be one
  // The report may name the type that a woman had before.
  pregnancy: (signs) =>
    signs.types.includes('3')
    || signs.hasPregnancyTarget
    || (signs.sex !== 1 && !(signs.age > oldestMother) && mentions('孕', '妊娠', '胎', '预产期')(signs)),

  // LADA begins like type 2. The profile's list does not have it, so patients write it themselves.
  'type 1': (signs) => signs.types.includes('1') || mentions('1型', '一型', 'LADA')(signs),
  'special or unknown type': ({ types }) => !types.length || types.includes('4'),
  'no diabetes': ({ types }) => types.join() === '5',

  complication: mentions(...complications.flatMap(({ words }) => words)),
  'foot disease': mentions('病足', '足溃疡', '足部', '足底', '脚'),
  'kidney disease': mentions('肾', '透析', '血透', '腹透', '尿毒', 'CKD', '肌酐', '蛋白尿', '尿蛋白', '高钾', '血钾'),
  'heart disease': mentions('心'), // "冠心病", "心血管并发症", "心衰"
  'pancreatic disease': mentions('胰'), // also "打胰岛素": patients who inject insulin lack it
  ketosis: mentions('酮'),
  // "其他" is ticked, or the patient has written something, which may be anything: "装了起搏器".
  'other illness': ({ illnesses, ownWords, isProfileUnknown }) =>
    isProfileUnknown || illnesses.includes('其他') || toldIn(ownWords) !== '',
  'pressure from 180/110': ({ ssyH, szyL }) => ssyH >= 180 || szyL >= 110,
} satisfies Record<string, Recognise>

type Condition = keyof typeof conditions

export const isHarmedBy = (advice: Advice, signs: Signs): boolean =>
  harmedBy[advice].some((condition) => conditions[condition](signs))
