/*
 * Turns a patient's readings into a report with one row per day, and keeps the test plan and the
 * consent for the hospital. readingsFor first decides whether the user may see the patient; its
 * readings are then filtered, grouped by byDay and cut into pages.
 */
import { glucoseEndpoints, type GlucoseMarkName, type GlucoseRecord, type GlucoseReportRow } from '@/api/glucose'
import { glucosePeriods, valueText } from '@/api/glucoseRules'
import { returnHospital } from '@/api/hospitalData'
import { patientInfo } from '@/api/patientInfo'
import { sugarPlanEndpoints } from '@/api/sugarPlan'
import type { LocalServers } from '../localServers'
import { refusalCode, refuse } from '../refuse'
import { readingsFor } from './readingsFor'

/**
 * Maps the mark stored with a reading to the word that the report shows.
 */
const markNames = { HIGH: '高', NORMAL: '正常', LOW: '低' } as const satisfies Record<string, GlucoseMarkName>

/** The report by day with the plan that shades it, and the consent to send readings back to the hospital. */
export function glucoseReport(servers: LocalServers) {
  const { main, newApi, world } = servers

  main.on(glucoseEndpoints.BloodSugarDataReport, (query, user) => {
    const { UserID, pageIndex, pageSize, startDate, endDate, timePeriod } = query
    // An empty endDate or timePeriod sets no limit. The times are compared as text, which follows
    // the calendar because the year comes first.
    const readings = readingsFor(servers, user, UserID).filter(
      ({ xtsjm, xgsjd }) =>
        xtsjm >= startDate && (!endDate || xtsjm <= endDate) && (!timePeriod || xgsjd === timePeriod),
    )
    // Pages count from 1 and hold days, not readings: page 2 with a size of 10 gives rows 10 to
    // 19. Grouping has to come first, or a day could be split between pages.
    return byDay(readings).slice((pageIndex - 1) * pageSize, pageIndex * pageSize)
  })

  newApi.patients.onGet(sugarPlanEndpoints.getSugarPlan, (_, patient) => world.testPlan(patient))

  newApi.patients.onGet(returnHospital.getReturnHospitalState, (_, patient) => world.returnConsent(patient))
  newApi.patients.on(returnHospital.setReturnHospitalState, ({ isAgree }, patient) => {
    // Changes the object that world.returnConsent hands out, and stores 1 or 0 where the request
    // has a yes or no.
    world.returnConsent(patient).isAgree = isAgree ? 1 : 0
  })
  newApi.patients.on(patientInfo.setIDCardAndName, ({ name, idcard }, patient) => {
    // The name only has to be present; the number alone is stored.
    if (!name || !/^\d{17}[\dXx]$/.test(idcard)) refuse(refusalCode.refused, '姓名或身份证号不正确')
    world.account(patient).idCard = idcard
  })
}

function byDay(readings: readonly GlucoseRecord[]): GlucoseReportRow[] {
  const rows = new Map<string, GlucoseReportRow>()
  for (const reading of readings) {
    // The first ten characters are the day.
    const cdate = reading.xtsjm.slice(0, '2024-03-05'.length)
    // Each row starts with a list for every period, so a period without readings is sent as an
    // empty list. The keys have to cover each reportKey in glucosePeriods, or the push below would
    // fail.
    const row = rows.get(cdate) ?? { cdate, lc: [], zcq: [], zch: [], wcq: [], wch: [], wwcq: [], wwch: [], sc: [] }
    rows.set(cdate, row)
    const period = glucosePeriods.find(({ name }) => name === reading.xgsjd)
    const { xtbh, xtgd, isCrisis } = reading
    // A reading with an unknown period or no mark is left out, but its day still has a row.
    if (period && xtgd)
      row[period.reportKey].push({ xtbh, name: valueText(reading), type: markNames[xtgd], isCrisis: !!isCrisis })
  }
  // A Map keeps the order of insertion, so the days come in the order in which the readings first
  // reach them.
  return [...rows.values()]
}
