import type { patientInfo } from '@/api/patientInfo'
import type { StoredHomeSchemeReport } from '@/api/patientReport'
import { complications, diabetesCourses, diabetesTypes, processBfz } from '@/api/patientReportRules'
import type { PayloadOf } from '@/common/endpoint'
import { indicatorGroups, isGiven } from '@/components/pages/homeScheme/indicators'

/** A report while it is edited: type and course stand in the words of their lists. */
export interface SchemeForm extends Omit<StoredHomeSchemeReport, 'bc'> {
  bc: string
}

/** Words by which a type is known in any text; the last one found counts. */
const typeWords = ['1型', '2型', '妊娠', '特殊', '预防']

const typeCode = (text: string): string => {
  const place = typeWords.findLastIndex((word) => text.includes(word))
  return place < 0 ? '' : String(place + 1)
}

const units = {
  h: 'cm',
  w: 'kg',
  rkxt: 'mmol/L',
  lkxt: 'mmol/L',
  rcxt2: 'mmol/L',
  lcxt2: 'mmol/L',
  rxtd: '%',
  lxtd: '%',
  thxhdb: '%',
  szyL: 'mmHg',
  ssyH: 'mmHg',
  tc: 'mmol/L',
  tg: 'mmol/L',
  ldl: 'mmol/L',
} as const
type FieldName = keyof typeof units
const fieldNames = Object.keys(units) as FieldName[]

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
    if (!(field in units)) return []
    const name = field as FieldName
    return [{ label, name, unit: units[name], placeholder: `请输入${label.replace(/[（：].*/, '')}` }]
  }),
}))

/** What is kept in the patient's diabetes record, from which the next report is made. */
export function recordOf(form: SchemeForm): PayloadOf<typeof patientInfo.SugarManagerPlanSet> {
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
