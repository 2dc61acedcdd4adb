/*
 * Describes a counselor's two weekly reports as data and turns a week's statistics into charts.
 * `weekReports` selects the report by display scheme, and both have the same shape, so they differ
 * only in texts, endpoint, cache key and ids. The chart functions keep no state and share
 * `patientCounts`, which finds the fields that belong to a mark.
 */
import { type CounselorWeekStatistics, type HomeDisplayScheme, homeEndpoints } from '@/api/home'
import { formatNumber, noValue } from '@/common/numberFormat'
import type { CategoryChart, Mark, ShareChart } from '@/components/common/chart/chart'

/** Patients behind a figure: the id of their subset, and its name as the group page shows it. */
export interface Way {
  wayId: number
  wayName: string
}
interface Figure extends Way {
  caption: string
}

export interface WeekReport {
  title: string
  endpoint: typeof homeEndpoints.Docmainpage
  /**
   * Differs between the two reports, so that the figures kept for one are not taken for the
   * other's.
   */
  cacheKey: string
  /**
   * Needs a figure for each `Mark`; leaving one out does not compile.
   */
  rings: Readonly<Record<Mark, Figure>>
  plan: readonly (Way & { field: 'PlanTestSugarCount' | 'RealityTestSugarCount' | 'LastWeekTestSugarCount' })[]
}

const indexDoctorStatistics: WeekReport = {
  title: '本周血糖数据',
  endpoint: homeEndpoints.Docmainpage,
  cacheKey: 'main_glucoseStatistics',
  rings: {
    low: { caption: '低血糖人数', wayId: 6, wayName: '低血糖发生人数' },
    normal: { caption: '正常血糖人数', wayId: 27, wayName: '正常血糖发生人数' },
    high: { caption: '高血糖人数', wayId: 7, wayName: '高血糖发生人数' },
  },
  plan: [
    { field: 'PlanTestSugarCount', wayId: 11, wayName: '本周计划检测' },
    { field: 'RealityTestSugarCount', wayId: 13, wayName: '患者实际检测' },
    { field: 'LastWeekTestSugarCount', wayId: 14, wayName: '上周检测' },
  ],
}

/**
 * The endpoint has to fit the type of `Docmainpage`, so the fields keep their sugar names although
 * they count blood pressure tests here.
 */
const indexDoctorBloodPressureStatistics: WeekReport = {
  title: '本周血压数据',
  endpoint: homeEndpoints.DocmainBppage,
  cacheKey: 'main_glucoseStatistics1',
  rings: {
    low: { caption: '低血压人数', wayId: 37, wayName: '低血压人数' },
    normal: { caption: '正常血压人数', wayId: 38, wayName: '正常血压人数' },
    high: { caption: '高血压人数', wayId: 36, wayName: '高血压人数' },
  },
  plan: [
    { field: 'PlanTestSugarCount', wayId: 34, wayName: '本周计划检测' },
    { field: 'RealityTestSugarCount', wayId: 35, wayName: '患者实际检测' },
    { field: 'LastWeekTestSugarCount', wayId: 33, wayName: '上周检测' },
  ],
}

/**
 * A new value of `HomeDisplayScheme` does not compile until it has a report here.
 */
export const weekReports: Readonly<Record<HomeDisplayScheme, WeekReport>> = {
  0: indexDoctorStatistics,
  1: indexDoctorBloodPressureStatistics,
}

/** Both reports list urgent items of glucose, also the one about blood pressure. */
export const urgentWays = {
  低血糖: { wayId: 6, wayName: '低血糖患者' },
  高血糖: { wayId: 7, wayName: '高血糖患者' },
  未达标: { wayId: 1, wayName: '未达标患者' },
  新加入: { wayId: 15, wayName: '新加入患者' },
} as const satisfies Record<string, Way>

/** A week in which nobody has measured has no rate, though the server says 0. */
export function ratesChart(week: CounselorWeekStatistics): CategoryChart {
  // Only the two weeks are checked for readings; the system average is taken as it comes.
  const rates = [
    { name: '上周', rate: hasReadings(week, 'lastWeek') ? week.LastWeekNormalSugarRatio : undefined },
    { name: '本周', rate: hasReadings(week, 'thisWeek') ? week.ThisWeekNormalSugarRatio : undefined },
    { name: '系统均值', rate: week.AllCountryNormalSugarRatio },
  ]
  // Rates are fractions: 0.825 becomes 82.5 on the scale from 0 to 100. An undefined rate becomes
  // null, not 0, and its category name carries `noValue`, while a real rate of 0 stays a value.
  return {
    kind: 'category',
    categories: rates.map(({ name, rate }) => (rate === undefined ? `${name} ${noValue}` : name)),
    scale: { hidden: true, min: 0, max: 100 },
    series: [
      {
        name: '达标率',
        shape: 'columns',
        color: 'normal',
        values: rates.map(({ rate }) => (rate === undefined ? null : rate * 100)),
        label: (percent) => `${formatNumber(percent, 2)}%`,
      },
    ],
  }
}

/**
 * Completes the field names: 'low' leads to `ThisWeekLowSugarPatientCount`. Without `as const` the
 * names built from it would be plain strings, which cannot index the statistics by type.
 */
const kinds = { low: 'Low', normal: 'Normal', high: 'High' } as const

/** How many patients had such readings this week and last week. */
export const patientCounts = (week: CounselorWeekStatistics, mark: Mark) => ({
  thisWeek: week[`ThisWeek${kinds[mark]}SugarPatientCount`],
  lastWeek: week[`LastWeek${kinds[mark]}SugarPatientCount`],
})

/**
 * Counts of 0, 0 and 0 mean no readings; 0, 3 and 0 mean some. A missing count is not 0 and
 * therefore passes as a reading.
 */
const hasReadings = (week: CounselorWeekStatistics, of: 'thisWeek' | 'lastWeek'): boolean =>
  (['low', 'normal', 'high'] as const).some((mark) => patientCounts(week, mark)[of] !== 0)

/** This week's patients with such readings, as a share of all the counselor's patients. */
export function patientsChart(week: CounselorWeekStatistics, mark: Mark): ShareChart {
  const count = patientCounts(week, mark).thisWeek ?? 0
  // With 30 of 120 patients the slices are 30 and 90. A total that is 0 or missing is replaced by
  // 100, so a count of 0 still draws a full ring of the rest. If the count exceeds the total, the
  // rest stops at 0 instead of turning negative.
  return {
    kind: 'ring',
    slices: [
      { name: '本周', value: count, color: mark },
      { name: '其他', value: Math.max(0, (week.AllPatient || 100) - count), color: 'rest' },
    ],
  }
}
