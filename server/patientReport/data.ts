/*
 * Makes up a patient's hospital record, builds a first report from it and turns raw reports into
 * the form that is handed out. planInfoOf draws the values, reportsOf feeds them through reportOf
 * into storedReport, and reports that users send in later pass through storedReport too, so all in
 * the list have the same shape.
 */
import { bodyMassIndex } from '@/api/bodyMassIndex'
import type { HomeSchemeReport, StoredHomeSchemeReport } from '@/api/patientReport'
import type { PlanPatientInfo } from '@/api/patientInfo'
import { complications, diabetesCourses, diabetesTypes, reportOf } from '@/api/patientReportRules'
import { monitorDataOf } from '../bodyMonitor/data'
import { perOwner } from '../world/collections'
import { ageOf, dayText, daysBefore } from '../world/times'
import { isNew, type Patient, yearsWithDiabetes } from '../world/users'

/**
 * What the hospital has written down of a patient: bad values at admission, better ones at discharge. Of new patients
 * it knows nothing.
 */
export const planInfoOf = perOwner((patient: Patient, world): PlanPatientInfo => {
  const now = world.now()
  const random = world.random('plan values', patient.id)
  // Zero stands for an unknown value. judge answers it with an empty text, so it gets no verdict.
  const between = (least: number, most: number, decimals = 1) =>
    isNew(patient) ? 0 : random.decimal(least, most, decimals)
  // Undefined picks entry 0 of the courses. Known years are held between 1 and 31, so 0 years pick
  // entry 1 and 40 years entry 31.
  const years = yearsWithDiabetes(patient, now)
  // A monitored value of item 1 takes precedence over a random thxhdb, also for new patients.
  const tested = monitorDataOf(patient).find(({ monitorItemId }) => monitorItemId === 1)
  return {
    mobile: patient.phone,
    name: patient.name,
    sex: patient.sex,
    age: ageOf(patient.birthDate, now),
    h: patient.heightCm,
    w: patient.weightKg,
    BMI: bodyMassIndex(patient.heightCm, patient.weightKg),
    bx: patient.diabetesType,
    bc: diabetesCourses[years === undefined ? 0 : Math.min(31, Math.max(1, years))] ?? '',
    rkxt: between(8, 13),
    lkxt: between(5.5, 8),
    rcxt2: between(12, 20),
    lcxt2: between(7.5, 12),
    rxtd: between(20, 50, 0),
    lxtd: between(60, 90, 0),
    thxhdb: tested ? Number(tested.monitorVal) : between(6.2, 9.5),
    szyL: between(72, 94, 0),
    ssyH: between(118, 152, 0),
    tc: between(3.6, 6.2),
    tg: between(0.9, 3),
    ldl: between(1.5, 3.8),
    bfz: complications
      .filter(({ words }) => words.some((word) => patient.complications.join().includes(word)))
      .map(({ name }) => name)
      .join(','),
  }
})

/** The patient's reports, the latest first. Patients with a counselor have one from the beginning. */
export const reportsOf = perOwner((patient: Patient, world): StoredHomeSchemeReport[] => {
  const counselor = world.users.all.find(({ id }) => id === patient.counselorId)
  // Both are needed: the report carries the counselor's name, and the handlers that store and
  // fetch reports find the patient by phone.
  if (!counselor || !patient.phone) return []
  const made = dayText(daysBefore(world.now(), 3))
  const report = { ...reportOf(planInfoOf(patient), counselor.name), CreateDate: `${made} 16:20:00` }
  return [storedReport(report, world.nextId())]
})

type Bounds = readonly [least: number, most: number, judgement: string]
/**
 * The keys are field names of the report. The pressure limits rise only above 60, so at 60 they
 * are still 80 and 130. bfz has to hold codes here, not words; splitting it keeps a code like 14
 * from passing for 4.
 */
const boundsFor = ({ age, bfz }: HomeSchemeReport): Readonly<Record<string, Bounds>> => ({
  BMI: [18.5, 23.9, '体重'],
  rkxt: [4.4, 7, '血糖'],
  lkxt: [4.4, 7, '血糖'],
  rcxt2: [4.4, 10, '血糖'],
  lcxt2: [4.4, 10, '血糖'],
  thxhdb: [4, 7, '糖化血红蛋白'],
  szyL: [60, age > 60 ? 90 : 80, '舒张压'],
  ssyH: [90, age > 60 ? 140 : 130, '收缩压'],
  tc: [2.8, 4.5, '总胆固醇'],
  tg: [0.56, 1.7, '甘油三酯'],
  ldl: [0, bfz.split(',').includes('4') ? 1.8 : 2.6, '低密度脂蛋白'],
})

/**
 * Both bounds still count as normal. With the BMI bounds 18.5 and 23.9, 18 is too low, 23.9 normal
 * and 24 too high; 0 and NaN give an empty text.
 */
function judge(value: number, [least, most, what]: Bounds): string {
  return !value ? '' : value < least ? `${what}偏低` : value > most ? `${what}偏高` : '正常'
}

const menus = [
  '早餐：牛奶250ml、全麦面包50克、煮鸡蛋1个|午餐：杂粮饭75克、清蒸鲈鱼100克、蒜蓉菠菜200克|晚餐：荞麦面60克、鸡胸肉50克、凉拌黄瓜150克',
  '早餐：无糖豆浆300ml、菜包子1个|午餐：糙米饭75克、青椒牛肉片80克、白灼菜心200克|晚餐：小米粥1小碗、豆腐100克、炒芹菜200克',
  '早餐：燕麦粥1碗、煮鸡蛋1个|午餐：米饭75克、虾仁豆腐150克、炒油麦菜200克|晚餐：玉米1根、冬瓜瘦肉汤1碗、拌西兰花150克',
]
/**
 * The three menus take turns: days 1, 4 and 7 get the first, 2 and 5 the second, 3 and 6 the
 * third.
 */
const cookBook = JSON.stringify(
  Array.from({ length: 7 }, (_, day) => ({ Week: day + 1, Content: menus[day % menus.length] })),
)

/** The report as the server gives it back: codes in words, values judged, with a week's menus. */
export function storedReport(
  report: HomeSchemeReport & Partial<StoredHomeSchemeReport>,
  id: number,
): StoredHomeSchemeReport {
  // Worked out anew from height and weight, so a BMI in the incoming report is not used.
  const BMI = bodyMassIndex(report.h, report.w)
  const judgements = Object.entries(boundsFor(report)).map(([name, bounds]) => [
    `${name}Name`,
    judge(Number({ ...report, BMI }[name as keyof HomeSchemeReport]), bounds),
  ])
  const codes = report.bfz.split(',')
  // The order matters: what follows the first spread replaces the raw fields of the same name. An
  // ID or CookBook that the report already has is kept.
  return {
    ...report,
    ...(Object.fromEntries(judgements) as Pick<StoredHomeSchemeReport, 'BMIName'>),
    ID: report.ID || id,
    BMI,
    sexName: ['', '男', '女'][report.sex] ?? '',
    bx: diabetesTypes
      .filter(({ code }) => report.bx.split(',').includes(String(code)))
      .map(({ label }) => label)
      .join(','),
    bfz: complications
      .filter(({ code }) => codes.includes(String(code)))
      .map(({ picture, name }) => `${picture},${name}`)
      .join(';'),
    CookBook: report.CookBook || cookBook,
  } as StoredHomeSchemeReport
}
