import { bodyLimits } from '@/api/bodyLimits'
import { bodyMassIndex } from '@/api/bodyMassIndex'
import type { StoredHomeSchemeReport } from '@/api/patientReport'
import { complications, diabetesCourses, diabetesTypes, processBfz, typeCodesIn } from '@/api/patientReportRules'
import { formatToMinute } from '@/common/dateFormat'
import { merge } from '@/common/merge'
import { type PlanRecord, togetherInPlan } from '@/components/pages/doctor/patient/usePlanRecord'
import { indicatorGroups, isGiven } from '@/components/pages/homeScheme/indicators'

/** A report while it is edited: type and course stand in the words of their lists, and the index follows the body. */
export interface SchemeForm extends Omit<StoredHomeSchemeReport, 'bc' | 'bfz' | 'BMI'> {
  bc: string
  /** Each as "picture,name". */
  bfz: string[]
}

/** All types that a text names, in the words of the form or of the patient's record. */
const typesIn = (text: string, words: 'label' | 'word'): string =>
  diabetesTypes
    .filter(({ code }) => typeCodesIn(text).includes(String(code)))
    .map((type) => type[words])
    .join()

/** What can be typed. */
const typedFields = {
  h: { unit: 'cm', limits: bodyLimits.heightCm },
  w: { unit: 'kg', limits: bodyLimits.weightKg },
  rkxt: { unit: 'mmol/L', limits: bodyLimits.glucoseMmolL },
  lkxt: { unit: 'mmol/L', limits: bodyLimits.glucoseMmolL },
  rcxt2: { unit: 'mmol/L', limits: bodyLimits.glucoseMmolL },
  lcxt2: { unit: 'mmol/L', limits: bodyLimits.glucoseMmolL },
  rxtd: { unit: '%', limits: { least: 0, most: 100 } },
  lxtd: { unit: '%', limits: { least: 0, most: 100 } },
  thxhdb: { unit: '%', limits: bodyLimits.glycatedPercent },
  szyL: { unit: 'mmHg', limits: bodyLimits.diastolicMmHg },
  ssyH: { unit: 'mmHg', limits: bodyLimits.systolicMmHg },
  tc: { unit: 'mmol/L', limits: bodyLimits.cholesterolMmolL },
  tg: { unit: 'mmol/L', limits: bodyLimits.triglyceridesMmolL },
  ldl: { unit: 'mmol/L', limits: bodyLimits.lipoproteinMmolL },
} as const
type FieldName = keyof typeof typedFields
const fieldNames = Object.keys(typedFields) as FieldName[]

/** As a field shows it: what nobody has given is empty, not 0. */
const fieldText = (report: StoredHomeSchemeReport, name: FieldName): string =>
  isGiven(report, name) ? String(report[name]) : ''

export function editable(report: StoredHomeSchemeReport): SchemeForm {
  const { BMI: _, ...values } = report
  return {
    ...values,
    ...Object.fromEntries(fieldNames.map((name) => [name, fieldText(report, name)])),
    bx: typesIn(report.bx, 'label') || report.bx,
    bc: diabetesCourses[report.bc] ?? '',
    bfz: report.bfz.split(';').filter(Boolean),
    CreateDate: formatToMinute(report.CreateDate),
  }
}

/** The report's table as a form: what can be typed, with unit and placeholder. */
export const fieldGroups = indicatorGroups.map(({ title, rows }) => ({
  title,
  fields: rows.flatMap(({ label, field }) => {
    if (!(field in typedFields)) return []
    const name = field as FieldName
    return [{ label, name, ...typedFields[name], placeholder: `请输入${label.replace(/[（：].*/, '')}` }]
  }),
}))

/** The patient's plan record with what was changed in this report. All else in it stays, since it may be newer. */
export const changedPlan = (plan: PlanRecord, written: SchemeForm, opened = written): PlanRecord => ({
  ...merge({ base: planValues(opened), mine: planValues(written), theirs: plan }, togetherInPlan),
  bfz: changedComplications(plan.bfz, opened.bfz, written.bfz),
})

/** The plan may call a complication by another name, and keeps it. */
function changedComplications(names: string[], before: string[], after: string[]): string[] {
  const isNamed = (code: number, among: string[]) => processBfz(among.join()).split(',').includes(String(code))
  const removed = complications.filter(({ code }) => isNamed(code, before) && !isNamed(code, after))
  const kept = names.filter((name) => !removed.some(({ code }) => isNamed(code, [name])))
  const added = complications.filter(({ code }) => !isNamed(code, [...before, ...kept]) && isNamed(code, after))
  return [...kept, ...added.map(({ name }) => name)]
}

function planValues(form: SchemeForm): Omit<PlanRecord, 'bfz'> {
  const number = (name: FieldName) => Number(form[name]) || 0
  return {
    mobile: form.mobile,
    name: form.name,
    age: form.age,
    h: number('h'),
    w: number('w'),
    bx: typesIn(form.bx, 'word'),
    bc: form.bc,
    sex: ['', '男', '女'][form.sex] ?? '',
    rkxt: number('rkxt'),
    lkxt: number('lkxt'),
    rcxt2: number('rcxt2'),
    lcxt2: number('lcxt2'),
    rxtd: number('rxtd'),
    thxhdb: number('thxhdb'),
    szyL: number('szyL'),
    ssyH: number('ssyH'),
    tc: number('tc'),
    tg: number('tg'),
    ldl: number('ldl'),
  }
}

/** The report as the store server takes it. A field in which nobody has typed goes back as it is there. */
export function writtenReport(
  form: SchemeForm,
  stored: StoredHomeSchemeReport,
  mobile: string,
): StoredHomeSchemeReport {
  const untouched = fieldNames.filter((name) => form[name] === fieldText(stored, name))
  return {
    ...form,
    ...Object.fromEntries(untouched.map((name) => [name, stored[name]])),
    BMI: bodyMassIndex(form.h, form.w),
    mobile: form.mobile || mobile,
    hzbh: mobile,
    bx: typeCodesIn(form.bx).join(),
    bc: form.bc ? diabetesCourses.indexOf(form.bc) : stored.bc, // a course that the form does not know stays
    bfz: processBfz(form.bfz.join()),
  }
}
