/*
 * Checks how many planned tests count as done in a week of readings, and the percentage that
 * results. `planOf` builds a full week in which only the named tests are planned, and `row` builds
 * one day of the report.
 */
import { expect, it } from 'vitest'
import type { GlucoseReportRow } from '@/api/glucose'
import { glucosePeriods } from '@/api/glucoseRules'
import type { TestPlanDay } from '@/api/sugarPlan'
import { calculatePlanFinishProgress } from './weekCompletion'

const weekdays = ['周一', '周二', '周三', '周四', '周五', '周六', '周日']

/** `planned` and `read` name day and period: "周一早餐前". */
const planOf = (...planned: string[]): TestPlanDay[] =>
  weekdays.map((WeekName) => ({
    WeekName,
    TimeLimits: glucosePeriods.map(({ name }) => ({
      TimeLimitName: name,
      Value: planned.includes(`${WeekName}${name}`),
    })),
  }))

const reading = { xtbh: 1, name: '6.1', type: '正常' as const, isCrisis: false }
/**
 * Each period starts with an empty list, and `cells` replaces those that have readings.
 */
const row = (cdate: string, cells: Partial<GlucoseReportRow>) =>
  ({
    ...Object.fromEntries(glucosePeriods.map(({ reportKey }) => [reportKey, []])),
    cdate,
    ...cells,
  }) as GlucoseReportRow

// In the first case the Wednesday test has no reading: 2 of 3 give 66.67. In the second, two
// readings in one period count once and the unplanned `wch` reading adds nothing, so 1 of 2 gives
// 50.
it.each([
  // Monday 4 to Sunday 10 March 2024.
  [
    ['周一早餐前', '周日睡前', '周三午餐后'],
    [row('2024-03-04', { zcq: [reading] }), row('2024-03-10', { sc: [reading] })],
    [2, 3, 66.67],
  ],
  [['周一早餐前', '周一睡前'], [row('2024-03-04', { zcq: [reading, reading], wch: [reading] })], [1, 2, 50]],
  [['周一早餐前'], [], [0, 1, 0]],
  [[], [row('2024-03-04', { zcq: [reading] })], [0, 0, undefined]],
])('of %j', (planned, report, expected) => {
  const { finishPlanTime, planTime, finishPercent } = calculatePlanFinishProgress(report, planOf(...planned))
  expect([finishPlanTime, planTime, finishPercent]).toEqual(expected)
})
