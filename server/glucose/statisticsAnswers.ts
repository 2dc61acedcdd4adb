/*
 * Computes the glucose statistics, the averages by period and the rank among patients. Patients
 * ask for their own numbers, while counselors name a patient by yhbh, which goes through
 * patientFor first; both ways end in the same three functions. Nothing is stored: the results are
 * worked out from readingsOf at each request. Counts and rates use the mark saved in a reading,
 * whereas an average is judged afresh.
 */
import { glucoseEndpoints, type GlucosePeriodAverage, type GlucoseRecord, type GlucoseStatistics } from '@/api/glucose'
import { glucosePeriods } from '@/api/glucoseRules'
import type { LocalServers } from '../core/localServers'
import { patientFor } from '../core/patientFor'
import { targetOf } from '../sugarPlan/data'
import { judge, readingsOf } from './data'
import { mondayOf, timeText } from '../world/times'
import type { Patient } from '../world/users'

const markNames = { HIGH: '高', NORMAL: '正常', LOW: '低', '': '' }

/** How well the readings meet the targets. Every rate is a percentage, rounded once. */
export default function glucoseStatistics({ newApi, world }: LocalServers) {
  newApi.patients.onGet(glucoseEndpoints.getSugarStatistics, (_, patient) =>
    statisticsOf(readingsOf(patient), world.now()),
  )
  newApi.patients.onGet(glucoseEndpoints.getAvgSugarWithEveryStage, (_, patient) => averagesOf(patient))

  newApi.patients.onGet(glucoseEndpoints.getNormalRatioBeyondTheUser, (_, patient) => rankOf(patient))

  newApi.counselors.onGet(glucoseEndpoints.PatientReport, ({ yhbh }, counselor) =>
    statisticsOf(readingsOf(patientFor(counselor, { UserId: yhbh })), world.now()),
  )
  newApi.counselors.onGet(glucoseEndpoints.TimeBloodSugarData, ({ yhbh }, counselor) =>
    averagesOf(patientFor(counselor, { UserId: yhbh })),
  )
  newApi.counselors.onGet(glucoseEndpoints.PatientRanking, ({ yhbh }, counselor) =>
    rankOf(patientFor(counselor, { UserId: yhbh })),
  )

  function rankOf(patient: Patient): number {
    const rateOf = (owner: Patient) => count(readingsOf(owner)).正常血糖比例
    // Patients without readings are left out, as their rate of 0 would count as beaten.
    const others = world.users.patients().filter((other) => other !== patient && readingsOf(other).length > 0)
    // Only a strictly lower rate is beaten, so a tie does not help: 3 lower among 4 others gives
    // 75.
    return percentage(others.filter((other) => rateOf(other) < rateOf(patient)).length, others.length)
  }
}

function statisticsOf(readings: readonly GlucoseRecord[], now: Date): GlucoseStatistics {
  if (!readings.length) return { Table1: [], Table2: [], Table3: [], Table4: [] }
  // The Mondays become text in the format of xtsjm, so that the two can be compared directly.
  const [monday, mondayBefore] = [0, 1].map((weeksAgo) => timeText(mondayOf(now, weeksAgo)))
  // The end is exclusive, so a reading at Monday 00:00:00 belongs to the new week alone. The
  // default end '9' sorts after every year that starts with 2, which leaves this week open.
  const between = (from = '', to = '9') => readings.filter(({ xtsjm }) => xtsjm >= from && xtsjm < to)
  const afterMeal = new Set<string>(glucosePeriods.filter(({ isAfterMeal }) => isAfterMeal).map(({ name }) => name))
  const all = count(readings)
  // The rates divide by the readings of their own group: Table3 by those before breakfast, Table4
  // by those after meals.
  return {
    Table1: [{ ...all, 低血糖比例: percentage(all.低血糖次数, readings.length) }],
    Table2: [
      {
        本周正常血糖比例: count(between(monday)).正常血糖比例,
        上周正常血糖比例: count(between(mondayBefore, monday)).正常血糖比例,
      },
    ],
    Table3: [count(readings.filter(({ xgsjd }) => xgsjd === '早餐前'))],
    Table4: [count(readings.filter(({ xgsjd }) => afterMeal.has(xgsjd)))],
  }
}

function count(readings: readonly GlucoseRecord[]) {
  const marked = (mark: GlucoseRecord['xtgd']) => readings.filter(({ xtgd }) => xtgd === mark).length
  const normal = marked('NORMAL')
  return {
    正常血糖次数: normal,
    低血糖次数: marked('LOW'),
    高血糖次数: marked('HIGH'),
    正常血糖比例: percentage(normal, readings.length),
  }
}

/** A meter's LO and HI have no number to be averaged. A period without a number has the average 0 and no mark. */
function averagesOf(patient: Patient): GlucosePeriodAverage[] {
  const readings = readingsOf(patient)
  return glucosePeriods.map(({ name }) => {
    // The bare xtsz in the filter drops the 0 that stands for LO or HI; it would pull the average
    // down.
    const values = readings.filter(({ xgsjd, xtsz }) => xgsjd === name && xtsz).map(({ xtsz }) => Number(xtsz))
    if (!values.length) return { Title: name, avgXtsz: 0, HL: '' }
    // Rounds before judging, so that the mark fits the number shown.
    const average = Number((values.reduce((sum, value) => sum + value, 0) / values.length).toFixed(1))
    return { Title: name, avgXtsz: average, HL: markNames[judge(average, name, targetOf(patient)).xtgd] }
  })
}

/**
 * An empty group gives 0 instead of NaN; 1 of 3 gives 33.33.
 */
const percentage = (part: number, whole: number): number => (whole ? Number(((100 * part) / whole).toFixed(2)) : 0)
