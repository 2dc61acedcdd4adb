import { textOf } from '@/api/answers'
import { bodyLimits } from '@/api/bodyLimits'
import { illnessesIn, noEarlierIllness, offeredIllnesses } from '@/api/illnesses'
import type { DiabetesProfile } from '@/api/patientInfo'
import { diabetesCourses } from '@/api/patientReportRules'
import { keepUntouched } from '@/common/keepUntouched'

/** The profile as the wizard edits it; 0 and the empty text stand for what is not given yet. */
export interface ProfileForm {
  name: string
  gender: DiabetesProfile['gender']
  birthYear: number | string
  heightCm: number | string
  weightKg: number | string
  diabetesType: string
  /** Years with diabetes, which is also the index in `diabetesCourses`. */
  course: number
  complications: string[]
  otherComplication: string
}

export const diabetesTypes = ['预防', '1型', '2型', '妊娠型', '特殊型', '非糖尿病']

const withoutDiabetes = ['预防', '非糖尿病']
const longestCourse = diabetesCourses.length - 1

const earlierIllnesses = [
  noEarlierIllness,
  '高血压',
  '冠心病',
  '肥胖',
  '脂肪肝',
  '糖尿病视网膜病变',
  '糖尿病足',
  '糖尿病肾病',
  '神经病变',
  '皮肤病变',
  '脑血管病变',
  '颈动脉病变',
  '双下肢动脉病变',
  '高尿酸血症',
  '胆囊炎',
  '胆石症',
  '周围血管病变',
  '酮症酸中毒',
  '尿酮',
  '甲状腺',
  '胰腺疾病',
  '其他',
]

const thisYear = new Date().getFullYear()
/** The range of each ruler, and `start`, where it stands for users who have not entered a value. */
export const rulers = {
  birthYear: {
    limits: { least: thisYear - bodyLimits.ageYears.most, most: thisYear, decimals: 0 },
    start: thisYear - 60,
  },
  heightCm: { limits: { ...bodyLimits.heightCm, most: 235 }, start: 165, tickGap: 10 },
  weightKg: { limits: { ...bodyLimits.weightKg, most: 195 }, start: 65 },
}

export const illnessesFor = ({ complication }: Partial<DiabetesProfile>): string[] =>
  offeredIllnesses(earlierIllnesses, complication)

export function readProfile(profile: Partial<DiabetesProfile>, today: Date): ProfileForm {
  const type = profile.diabetesType ?? ''
  return {
    name: profile.name ?? '',
    gender: profile.gender === '男' || profile.gender === '女' ? profile.gender : '',
    birthYear: within(yearOf(profile.birthDate), rulers.birthYear),
    heightCm: within(profile.height, rulers.heightCm),
    weightKg: within(profile.weight, rulers.weightKg),
    diabetesType: diabetesTypes.includes(type) ? type : '',
    // Without diabetes, this holds the day of the last saving.
    course: withoutDiabetes.includes(type) ? 0 : courseOf(profile.diabetesDate, today),
    complications: illnessesIn(profile.complication),
    otherComplication: profile.otherComplication ?? '',
  }
}

/** `stored` is the profile as the server has it. */
export function writeProfile(form: ProfileForm, stored: Partial<DiabetesProfile>, today: Date): DiabetesProfile {
  return keepUntouched({
    written: profileOf(form, today),
    untouched: profileOf(readProfile(stored, today), today),
    stored,
  })
}

function profileOf(form: ProfileForm, today: Date): DiabetesProfile {
  return {
    name: form.name,
    gender: form.gender,
    weight: String(form.weightKg),
    height: String(form.heightCm),
    birthDate: `${form.birthYear}-01-01 00:00:00`,
    diabetesType: form.diabetesType,
    diabetesDate: diagnosisDate(form.course, today),
    complication: illnessesFor({ complication: form.complications.join() })
      .filter((name) => form.complications.includes(name))
      .join(','),
    otherComplication: form.otherComplication,
  }
}

/** "No earlier illness" is ticked together with an illness. */
export const contradicts = (chosen: readonly string[]): boolean =>
  chosen.length > 1 && chosen.includes(noEarlierIllness)

/** What is ticked after a tap. Undefined if the tap adds an illness to "no earlier illness". */
export function tick(before: readonly string[], wanted: readonly string[]): string[] | undefined {
  if (!contradicts(wanted) || wanted.length < before.length) return [...wanted]
  return before.includes(noEarlierIllness) ? undefined : [noEarlierIllness]
}

function courseOf(diabetesDate: string | null | undefined, today: Date): number {
  const years = today.getFullYear() - (yearOf(textOf(diabetesDate)) ?? Infinity)
  return Math.min(longestCourse, Math.max(0, years))
}

function diagnosisDate(course: number, today: Date): string {
  const year = today.getFullYear() - course
  const lastDay = new Date(year, today.getMonth() + 1, 0).getDate() // today may be 29 February
  const [month, day] = [today.getMonth() + 1, Math.min(today.getDate(), lastDay)].map((part) =>
    String(part).padStart(2, '0'),
  )
  return `${year}-${month}-${day} 00:00:00`
}

function yearOf(date: string | null | undefined): number | undefined {
  const year = /^\s*(\d{4})\s*[-/]/.exec(date ?? '')?.[1]
  return year === undefined ? undefined : Number(year)
}

function within(
  value: string | number | undefined,
  { limits: { least, most } }: { limits: { least: number; most: number } },
): number {
  const number = Number(value)
  return number >= least && number <= most ? number : 0
}
