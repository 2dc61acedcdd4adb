/*
 * Answers requests for ward periods and ward readings, the latter as a paged list or as a table by
 * day. Both forms go through found, which settles whose readings are meant and cuts them to the
 * time range.
 */
import {
  hospitalData as hospitalDataEndpoints,
  type HospitalGlucoseRecord,
  type WardReadingsQuery,
} from '@/api/hospitalData'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { patientFor } from '../core/patientFor'
import type { User } from '../world/users'
import { wardPeriods, wardReadingsOf } from './wardStays'

/**
 * What was measured on hospital wards. Patients see only their own readings, whatever phone number their request names.
 */
export default function wardData({ main }: LocalServers) {
  // Times are compared as text, which works because year, month and day come first. An empty
  // endTime leaves the range open.
  const found = ({ bbsid, startTime, endTime }: WardReadingsQuery, user: User) =>
    wardReadingsOf(patientFor(user, { BbsuserId: user.role === '3' ? user.id : bbsid })).filter(
      ({ GluTime }) => GluTime >= startTime && (!endTime || GluTime <= endTime),
    )

  main.on(hospitalDataEndpoints.GetGlucoseTimeRange, () => wardPeriods.map(({ name }) => ({ sjdmc: name })))
  main.on(hospitalDataEndpoints.GetHospitalGlucoseListDataMultiIdentity, (query, user) =>
    pageOf(found(query, user), query.pageIndex, query.pageSize),
  )
  // Grouping comes before paging, so a page holds whole days. The client gets a JSON string here,
  // not an object.
  main.on(hospitalDataEndpoints.GetInHosptialGlucoseTableDataMultiIdentity, (query, user) =>
    JSON.stringify(pageOf(byDay(found(query, user)), query.pageIndex, query.pageSize)),
  )
}

function byDay(readings: readonly HospitalGlucoseRecord[]): object[] {
  const dayOf = ({ GluTime }: HospitalGlucoseRecord) => GluTime.slice(0, '2024-03-05'.length)
  // A Set keeps the order of first appearance, so days stay newest first like the readings.
  return [...new Set(readings.map(dayOf))].map((day) => {
    const cells = (period: string) =>
      readings
        .filter((reading) => dayOf(reading) === day && reading.GluType === period)
        .map(({ GluValue, GluRange }) => ({ 血糖值: String(GluValue), 高低值: GluRange }))
    // Each period gets a column, with an empty array if nothing was measured.
    return { 日期: day, ...Object.fromEntries(wardPeriods.map(({ name }) => [name, cells(name)])) }
  })
}
