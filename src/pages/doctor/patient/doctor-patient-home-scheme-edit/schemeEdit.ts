import { bodyLimits } from '@/api/bodyLimits'
import { bodyMassIndex } from '@/api/bodyMassIndex'
import { illnessesIn } from '@/api/illnesses'
import type { patientInfo, PlanPatientInfo } from '@/api/patientInfo'
import type { StoredHomeSchemeReport } from '@/api/patientReport'
import { complications, diabetesCourses, diabetesTypes, processBfz, typeCodesIn } from '@/api/patientReportRules'
import type { PayloadOf } from '@/common/endpoint'
import { keepUntouched } from '@/common/keepUntouched'
import { indicatorGroups, isGiven } from '@/components/pages/homeScheme/indicators'

/** A report while it is edited: type and course stand in the words of their lists. */
interface SchemeForm extends Omit<StoredHomeSchemeReport, 'bc'> {
  bc: string
}

/** The form knows one type: of several the last. */
const typeCode = (text: string): string => typeCodesIn(text).at(-1) ?? ''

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
  const type = diabetesTypes.find(({ code }) => String(code) === typeCode(report.bx))
  return {
    ...report,
    ...Object.fromEntries(fieldNames.map((name) => [name, fieldText(report, name)])),
    bx: type?.label ?? report.bx,
    bc: diabetesCourses[report.bc] ?? '',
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

type PlanRecord = PayloadOf<typeof patientInfo.SugarManagerPlanSet>

/**
 * The patient's diabetes record, from which the next report is made, with what was changed in this one: it may be newer than
 * the report, and names complications that the form does not offer.
 */
export function changedRecord(form: SchemeForm, report: StoredHomeSchemeReport, stored: PlanPatientInfo): PlanRecord {
  const others = illnessesIn(stored.bfz).filter((name) => !processBfz(name))
  const written = recordOf(form)
  const untouched = recordOf(editable(report))
  const record = keepUntouched({ written, untouched, stored: { ...stored, bmi: stored.BMI } })
  const hasOthers = written.bfz !== untouched.bfz && others.length > 0
  return {
    ...record,
    bmi: bodyMassIndex(record.h, record.w),
    ...(hasOthers && { bfz: [record.bfz, ...others].filter(Boolean).join() }),
  }
}

function recordOf(form: SchemeForm): PlanRecord {
  const codes = processBfz(form.bfz).split(',')
  const number = (name: FieldName) => Number(form[name]) || 0
  return {
    mobile: form.mobile,
    name: form.name,
    age: form.age,
    h: number('h'),
    w: number('w'),
    bx: diabetesTypes.find(({ code }) => String(code) === typeCode(form.bx))?.word ?? '',
    bc: form.bc,
    sex: ['', '男', '女'][form.sex] ?? '',
    bmi: form.BMI,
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
    bfz: complications
      .filter(({ code }) => codes.includes(String(code)))
      .map(({ name }) => name)
      .join(','),
  }
}

/** The report as the store server takes it. A field in which nobody has typed goes back as it came. */
export function writtenReport(
  form: SchemeForm,
  report: StoredHomeSchemeReport,
  mobile: string,
): StoredHomeSchemeReport {
  const untouched = fieldNames.filter((name) => form[name] === fieldText(report, name))
  return {
    ...form,
    ...Object.fromEntries(untouched.map((name) => [name, report[name]])),
    mobile: form.mobile || mobile,
    hzbh: mobile,
    bx: typeCode(form.bx),
    bc: form.bc ? diabetesCourses.indexOf(form.bc) : report.bc, // one without a label was not chosen here
    bfz: processBfz(form.bfz),
  }
}
