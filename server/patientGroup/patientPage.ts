/*
 * Turns a set of patients and a counselor's query into one page of list rows. patientPage filters
 * with fits, sorts by a time, cuts out the page and summarises what is left, so the costlier
 * lookups of orders, unread readings and blood pressure run for the patients on the page alone.
 */
import type { PatientListQuery, PatientSummary, SummaryReading } from '@/api/patientGroup'
import type { GlucoseRecord } from '@/api/glucose'
import { levelOf, outOfRange } from '@/api/glucoseRules'
import type { QueryTexts } from '../core/family'
import { pageOf } from '../core/pageOf'
import { unreadReadings } from '../glucose/unread'
import { ordersOf } from '../shopOrder/data'
import type { Counselor, Patient } from '../world/users'
import { careOf } from './care'
import { latestPressures, latestReadings, patientsWithNews } from './data'

const marks = { high: '高', normal: '达标', low: '低' } as const
/**
 * A mark without a level falls back to 达标, and so does a missing reading if levelOf finds none in
 * empty text. That is why fits asks for a reading before it compares marks.
 */
const markOf = (reading: GlucoseRecord | undefined) => marks[levelOf(reading?.xtgd ?? '') ?? 'normal']

/** One page of a list as the counselor has asked for it. */
export function patientPage(
  patients: readonly Patient[],
  query: QueryTexts<PatientListQuery>,
  counselor: Counselor,
): PatientSummary[] {
  const found = patients.filter((patient) => fits(patient, query))
  // Query values arrive as text, hence '1'. Any other order sorts by the latest reading.
  const keyOf = query.order === '1' ? joinedAt : measuredAt
  // Each key is worked out once per patient instead of in every comparison. Swapping the arguments
  // of compare puts the latest first, and patients without a reading, whose key is empty, come
  // last.
  const sorted = found
    .map((patient) => [keyOf(patient), patient] as const)
    .sort(([one], [other]) => compare(other, one))
  // Collected once for the page, since it goes through all chats.
  const writers = patientsWithNews(counselor)
  return pageOf(sorted, query.page, query.pageSize).map(([, patient]) => summarise(patient, writers, counselor))
}

const joinedAt = (patient: Patient): string => careOf(patient).joinedAt
const measuredAt = (patient: Patient): string => latestReadings(patient)[0]?.xtsjm ?? ''
/**
 * Equal times give 0, and the sort is stable, so such patients keep the order they came in.
 */
const compare = (one: string, other: string): number => (one < other ? -1 : Number(one > other))

function fits(patient: Patient, query: QueryTexts<PatientListQuery>): boolean {
  const { search, latestSugarHealthy, latestSugarStart, latestSugarEnd, bindDocStart, bindDocEnd } = query
  const words = [patient.name, careOf(patient).remark, patient.phone]
  if (search && !words.some((word) => word.includes(search.trim()))) return false
  // Cut to the day, '2024-03-04 09:20' becomes '2024-03-04', so the end day counts in full.
  if (!isWithin(joinedAt(patient).slice(0, 10), bindDocStart, bindDocEnd)) return false
  // Without a filter on readings, patients who have never measured must stay in the list; the test
  // for a latest reading below would drop them.
  if (!latestSugarHealthy && !latestSugarStart && !latestSugarEnd) return true
  const [latest] = latestReadings(patient)
  return (
    !!latest
    && (!latestSugarHealthy || markOf(latest) === latestSugarHealthy)
    && isWithin(latest.xtsjm.slice(0, 10), latestSugarStart, latestSugarEnd)
  )
}

/**
 * An absent start becomes empty text, which no day sorts before; an absent end is skipped.
 */
const isWithin = (day: string, start = '', end = ''): boolean => day >= start && (!end || day <= end)

function summarise(patient: Patient, writers: ReadonlySet<number>, counselor: Counselor): PatientSummary {
  const { remark, relatives, inviter } = careOf(patient)
  return {
    BbsuserId: patient.id,
    UserId: patient.userNumber,
    Workload: 0,
    SsoId: patient.ssoId,
    UserRemark: remark,
    UserName: patient.name,
    UserImg: patient.avatar,
    OrderNum: ordersOf(patient).length,
    NotReadMessage: Number(writers.has(patient.id)),
    NotReadSugar: unreadReadings(patient, counselor),
    Sugar: latestReadings(patient).slice(0, 2).map(summariseReading),
    BloodpRessure: latestPressures(patient)
      .slice(0, 1)
      .map(({ high, low, pressureTime }) => ({ high: Number(high), low: Number(low), pressureTime })),
    UserFriends: relatives.map((friendName) => ({ friendName })),
    tag_inviter_consultant: inviter || null,
  }
}

function summariseReading(reading: GlucoseRecord, index: number): SummaryReading {
  const missing = outOfRange(reading)
  // A reading beyond the meter's range has no usable number, so LOW becomes -999 and HIGH becomes
  // 999. Num counts from 1.
  return {
    Num: index + 1,
    SugarValue: missing ? { LOW: -999, HIGH: 999 }[missing] : Number(reading.xtsz),
    SugarMark: markOf(reading),
    dataSource: reading.dataSource,
    SugarTime: reading.xtsjm,
  }
}
