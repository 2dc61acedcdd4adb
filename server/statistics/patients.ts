/*
 * Builds the tables of patient numbers for one counselor. Table1 takes the lengths of the group
 * lists that patientsIn gives, while the other tables are counted here from the counselor's
 * patients, read once at the start. Ages and years of illness go through bandsOf, sex and BMI
 * class through groups, and the clock comes from the counselor's world. Nothing is stored, so each
 * call counts afresh.
 */
import { bodyMassIndex, getBMIResultClassify } from '@/api/bodyMassIndex'
import { diabetesTypes } from '@/api/patientReportRules'
import type { NamedCount, PatientCounts } from '@/api/statistics'
import { patientsIn } from '../patientGroup/groups'
import { ageOf } from '../world/times'
import { type Counselor, type Patient, worldOf, yearsWithDiabetes } from '../world/users'

/** How many of a counselor's patients are of each age, sex, type of diabetes and so on. Unknown values are left out. */
export function patientCounts(counselor: Counselor): PatientCounts {
  const { users, now } = worldOf(counselor)
  const patients = users.patientsOf(counselor)
  /** The figure counts the patients whom its list shows. */
  const listed = (wayId: number) => patientsIn(counselor, { wayId, dataId: '0' }).length
  const count = (holds: (patient: Patient) => boolean) => patients.filter(holds).length
  // flatMap drops a patient without a birth date, so the age bands may add up to fewer people than
  // there are patients.
  const ages = patients.flatMap(({ birthDate }) => (birthDate ? ageOf(birthDate, now()) : []))
  // With ?? instead of ||, a patient in the first year, whose value is 0, still counts; only a
  // missing value is dropped.
  const courses = patients.flatMap((patient) => yearsWithDiabetes(patient, now()) ?? [])
  // Gives one entry per distinct name, in the order in which the patients first show it. An empty
  // name, which stands for unknown, is filtered out before counting.
  const groups = (nameOf: (patient: Patient) => string): NamedCount[] =>
    [...new Set(patients.map(nameOf))].filter(Boolean).map((name) => ({
      name,
      value: count((patient) => nameOf(patient) === name),
    }))

  return {
    Table1: [
      {
        UserCount: listed(5),
        UserNewCount: listed(8),
        UserMachineCount: listed(9),
        UserBloodSugarCount: listed(10),
        OrderUserCount: listed(17),
      },
    ],
    Table2: patients.length
      ? [Object.fromEntries(diabetesTypes.map(({ word }) => [word, count((patient) => patient.diabetesType === word)]))]
      : [],
    Table3: bandsOf(courses, '年', [1, 5, 10, 15, 20]),
    Table4: [...new Set(patients.flatMap(({ complications }) => complications))]
      .filter((name) => name !== noComplication)
      .map((Name) => ({ Name, UserCount: count(({ complications }) => complications.includes(Name)) })),
    Table5: bandsOf(ages, '岁', [30, 40, 50, 60, 70]),
    Table6: groups(({ sex }) => sex),
    Table7: groups(({ heightCm, weightKg }) => getBMIResultClassify(bodyMassIndex(heightCm, weightKg))),
  }
}

const noComplication = '无以往病史'

/** "30岁以下", "30-39岁" … "70岁以上", with the number of people in each. */
function bandsOf(years: readonly number[], unit: string, borders: readonly number[]): PatientCounts['Table3'] {
  // Without this, an empty list would give a row of zeros rather than no row.
  if (!years.length) return []
  const bands = [0, ...borders].map((from, index) => {
    // The border after the last is Infinity, which leaves the top band open. With borders 30 to
    // 70, index 0 runs from 0 to 30 ("30岁以下"), index 1 from 30 to 40 ("30-39岁"), and index 5 from
    // 70 up ("70岁以上"). The lower border belongs to the band and the upper one to the next, so
    // nobody is counted twice.
    const next = borders[index] ?? Infinity
    const name = from ? (next < Infinity ? `${from}-${next - 1}${unit}` : `${from}${unit}以上`) : `${next}${unit}以下`
    return [name, years.filter((year) => year >= from && year < next).length]
  })
  // The table is a single row, with a key for each band in rising order.
  return [Object.fromEntries(bands)]
}
