import { glucoseEndpoints, type GlucoseRecord } from '@/api/glucose'
import { reportOf } from '@/api/glucoseReport'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { patientFor } from '../core/patientFor'
import { readingsOf } from './data'

/** The report by day. */
export default function glucoseReport({ main }: LocalServers) {
  main.on(glucoseEndpoints.BloodSugarDataReport, (query, user) => {
    const { UserID, pageIndex, pageSize, startDate, endDate, timePeriod } = query
    const readings = readingsOf(patientFor(user, { UserId: UserID })).filter(
      ({ xtsjm, xgsjd }) =>
        xtsjm >= startDate && (!endDate || xtsjm <= endDate) && (!timePeriod || xgsjd === timePeriod),
    )
    const dayOf = ({ xtsjm }: GlucoseRecord) => xtsjm.slice(0, '2024-03-05'.length)
    return pageOf(reportOf(readings, dayOf), pageIndex, pageSize)
  })
}
