/*
 * Answers requests about blood pressure readings, their statistics, the target and the test plan.
 * Each handler works on the live array that pressuresOf keeps for a patient, so changes are made
 * in place and are seen by later requests. That array has to stay newest first, which is why
 * adding and changing both sort it again. Requests that name a patient go through patientFor or
 * patientsFor, which decide whose readings the caller reaches.
 */
import {
  type BloodPressureEntry,
  bloodPressureEndpoints,
  type BloodPressureRecord,
  type BloodPressureStatistics,
  manualPressure,
  type PressureDays,
} from '@/api/bloodPressure'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { patientFor, patientsFor } from '../core/patientFor'
import { refusalCode, refuse } from '../core/refuse'
import type { Patient, User } from '../world/users'
import {
  createPressure,
  judge,
  type MeasuredPressure,
  newestFirst,
  pressurePlanOf,
  pressuresOf,
  pressureTargetOf,
} from './data'

const pageSize = 10

/** A patient's own blood pressure, and that of a counselor's patients. */
export default function bloodPressure({ newApi, world }: LocalServers) {
  const { patients, counselors } = newApi

  patients.onGet(bloodPressureEndpoints.listBloodPressures, ({ page }, patient) =>
    pageOf(pressuresOf(patient), page, pageSize),
  )

  patients.on(bloodPressureEndpoints.createBloodPressures, (entry, patient) => {
    // Validation in measuredIn runs before the push, so a refused entry leaves the list as it was.
    pressuresOf(patient).push(createPressure(world.nextId(), measuredIn(entry), true))
    pressuresOf(patient).sort(newestFirst)
  })

  newApi.on(bloodPressureEndpoints.setBloodPressures, ({ id, ...entry }, user) => {
    const { record, among } = find(user, id)
    const measured = measuredIn(entry)
    // The grade is stored with the record, so it must be judged again whenever the values change.
    // Only the fields picked by measuredIn are copied, so a source or grade sent along has no
    // effect.
    Object.assign(record, measured, judge(measured.high, measured.low))
    // The time of measurement may have changed too, and with it the record's place.
    among.sort(newestFirst)
  })

  newApi.on(bloodPressureEndpoints.delBloodPressures, ({ id }, user) => {
    const { record, among } = find(user, id)
    // Readings of a meter stay; only those typed by hand can be removed.
    if (record.dataSource !== manualPressure) refuse(refusalCode.refused, '该记录不能删除')
    among.splice(among.indexOf(record), 1)
  })

  // Charts want the oldest first. Reversing in place is harmless here because chosen returns a
  // filtered copy, not the stored array.
  patients.onGet(bloodPressureEndpoints.bloodpRessuresLine, ({ bbsid, ...days }, patient) =>
    chosen(patientFor(patient, { BbsuserId: bbsid }), days).reverse(),
  )
  patients.onGet(bloodPressureEndpoints.getBRStatistic, ({ bbsid, ...days }, patient) =>
    statisticsOf(chosen(patientFor(patient, { BbsuserId: bbsid }), days)),
  )
  counselors.onGet(bloodPressureEndpoints.consultantBloodpRessuresLine, ({ patbbs, ...days }, counselor) =>
    chosen(patientFor(counselor, { BbsuserId: patbbs }), days).reverse(),
  )
  counselors.onGet(bloodPressureEndpoints.consultantGetBRStatistic, ({ patbbs, ...days }, counselor) =>
    statisticsOf(chosen(patientFor(counselor, { BbsuserId: patbbs }), days)),
  )

  patients.onGet(bloodPressureEndpoints.getBRStandard, (_, patient) => pressureTargetOf(patient).target)
  patients.onGet(bloodPressureEndpoints.getBRTestPlan, (_, patient) => pressurePlanOf(patient))
}

/**
 * Looks through the readings of the patients the user may reach, so somebody else's id is answered
 * like an unknown one. The array comes back with the record because callers sort it or splice from
 * it. The id is converted since it may arrive as text.
 */
function find(user: User, id: number): { record: BloodPressureRecord; among: BloodPressureRecord[] } {
  for (const patient of patientsFor(user)) {
    const among = pressuresOf(patient)
    const record = among.find((known) => known.id === Number(id))
    if (record) return { record, among }
  }
  return refuse(refusalCode.refused, '血压记录不存在')
}

function measuredIn(entry: BloodPressureEntry): MeasuredPressure {
  const { pressureTime, high, low, heartRate, remark, selfPressure } = entry
  if (!/^\d{4}-\d\d-\d\d \d\d:\d\d(:\d\d)?$/.test(pressureTime)) refuse(refusalCode.refused, '测量时间不正确')
  // Zero is refused like a missing value. The return lets the compiler treat the three values as
  // numbers below.
  if (!high || !low || !heartRate) return refuse(refusalCode.refused, '血压值不正确')
  // Brings times to 19 characters: 2024-03-05 09:30 has 16 and gains :00, while one with seconds
  // stays as it is. Equal length lets text order follow time order.
  return { pressureTime: pressureTime.padEnd(19, ':00'), high, low, heartRate, remark, selfPressure }
}

/** Newest first. */
function chosen(patient: Patient, { start, end }: PressureDays): BloodPressureRecord[] {
  // Compares as text. A bare start date sorts before any time on that day, and the end is
  // stretched to 23:59:59, so both days are included. A falsy end leaves the range open.
  return pressuresOf(patient).filter(
    ({ pressureTime }) => pressureTime >= start && (!end || pressureTime <= `${end} 23:59:59`),
  )
}

function statisticsOf(records: readonly BloodPressureRecord[]): BloodPressureStatistics {
  // Counts by level, not by status text, so 正常高值 such as 125/82 counts as normal.
  const count = (...levels: string[]) => records.filter(({ healthLevel }) => levels.includes(healthLevel)).length
  const systolic = records.map(({ high }) => Number(high))
  const diastolic = records.map(({ low }) => Number(low))
  // No readings give 0 through the length check, where the division would give NaN. 118 and 125
  // average 121.5, which rounds to 122. The maximum and minimum below are guarded likewise, as
  // they would be infinite for an empty list.
  const average = (values: readonly number[]) =>
    values.length && Math.round(values.reduce((sum, value) => sum + value, 0) / values.length)
  return {
    total: records.length,
    totalHigh: count('mild', 'moderate', 'severe'),
    totalLow: count('low'),
    totalNormal: count('normal'),
    avgSbp: average(systolic),
    avgDbp: average(diastolic),
    maxSbp: systolic.length && Math.max(...systolic),
    minDbp: diastolic.length && Math.min(...diastolic),
  }
}
