import { endpoint } from '@/common/endpoint'
import type { BbsuserId, Numeric, UserId } from '@/common/ids'
import { givenNumber, isRow, isSet, numberOf, placesOf, recordsOf, rowsOf, textOf } from './answers'

/** The glucose that a patient aims at, in mmol/L: fasting and before meals (low, high), two hours after a meal (low, high). */
export interface GlucoseTarget {
  cqdxt: string | number
  cqgxt: string | number
  chdxt: string | number
  chgxt: string | number
  /** The preset behind it: 1 loose, 2 usual, 3 strict, 4 pregnancy, 0 the counselor's own values. */
  refer: string | number | null
}

/** The `refer` of the preset for a pregnancy. */
export const pregnancyTarget = 4

/** A target as it is set, in mmol/L: before meals high and low, after meals high and low. */
export interface SentTarget {
  cqg: number
  cqd: number
  chg: number
  chd: number
  refer: number
}

/** One day of the week with its measuring periods. */
export interface TestPlanDay {
  WeekName: string
  TimeLimits: {
    TimeLimitName: string
    /** A test is planned: true or 1. */
    Value: boolean | 0 | 1
  }[]
}

/** When to measure in a week: the titles of the columns, then seven days from Monday on. */
export type WeeklyTestPlan = [titles: { TimeLimitName: string }[], days: TestPlanDay[]]

/** A counselor's advice of one kind. */
export interface DailySuggestionGroup {
  SuggesTypeID: number
  SuggesTypeName: string
  DailySugges: { ID: number; Content: string }[]
}

/** Gives null if no target is set. Some servers send a record full of 0 then. */
function readTarget(answer: unknown): GlucoseTarget | null {
  if (!isRow(answer)) return null
  const { cqdxt, cqgxt, chdxt, chgxt, refer } = answer
  if (![cqdxt, cqgxt, chdxt, chgxt, refer].some(numberOf)) return null
  return {
    ...answer,
    cqdxt: givenNumber(cqdxt) ?? '',
    cqgxt: givenNumber(cqgxt) ?? '',
    chdxt: givenNumber(chdxt) ?? '',
    chgxt: givenNumber(chgxt) ?? '',
    refer: givenNumber(refer),
  }
}

type PlannedTest = TestPlanDay['TimeLimits'][number]

/**
 * A day's place in the list says which weekday it is, so all days keep their places even if one is missing. Days and tests
 * keep all their other fields, too, since the server wants them back when the plan is saved.
 */
export function readTestPlan(answer: unknown): WeeklyTestPlan {
  const [titles, days] = Array.isArray(answer) ? (answer as unknown[]) : []
  const limits = (list: unknown) =>
    rowsOf(list).map((cell) => ({
      ...cell,
      TimeLimitName: textOf(cell.TimeLimitName),
      Value: (typeof cell.Value === 'string' ? isSet(cell.Value) : (cell.Value ?? false)) as PlannedTest['Value'],
    }))
  return [
    rowsOf(titles).map(({ TimeLimitName }) => ({ TimeLimitName: textOf(TimeLimitName) })),
    placesOf(days).map((day) => ({ ...day, WeekName: textOf(day?.WeekName), TimeLimits: limits(day?.TimeLimits) })),
  ]
}

/** The advice of each kind; a kind may have none. */
const readAdvice = <Group>(answer: unknown): Group[] =>
  rowsOf(answer).map((group) => ({ ...group, DailySugges: rowsOf(group.DailySugges) }) as Group)

/**
 * Glucose targets, weekly test plans and advice: the counselor's under /consultant, the patient's under /patient.
 */
export const sugarPlanEndpoints = {
  /**
   * The target of the patient with this user number. The first is for patients, the others are for counselors, who also set
   * it.
   */
  getPatientSugarRange: endpoint.getNew<{ yhbh: UserId }, GlucoseTarget | null>(
    '/patient/sugar/getSugarRange',
    readTarget,
  ),
  getConsultantSugarRange: endpoint
    .getNew<{ yhbh: UserId }, GlucoseTarget | null>('/consultant/patientdetail/getSugarRange', readTarget)
    .ofOwner('yhbh', '血糖仪'),
  SetBloodSugarHighLowValue: endpoint
    .postNew<SentTarget & { yhbh: Numeric<UserId> }, void>('/consultant/patientdetail/setSugarRange')
    .ofOwner('yhbh', '血糖仪'),

  /** The plan. The first is for patients, who need not send their number; the second is for counselors. */
  getSugarPlan: endpoint.getNew<{ yhbh?: UserId }, WeeklyTestPlan>('/patient/sugarplan/getSugarPlan', readTestPlan),
  WeekSuggest: endpoint
    .getNew<{ yhbh?: UserId; bbsid: BbsuserId }, WeeklyTestPlan>('/consultant/patientdetail/getSugarPlan', readTestPlan)
    .ofOwner('bbsid', '手机号'),
  /** Saves the seven days. The patient's id belongs into the address: `withQuery(SetWeekSuggest, { bbsid })`. */
  SetWeekSuggest: endpoint.postNew<TestPlanDay[], void, { bbsid: BbsuserId }>('/consultant/patientdetail/setSugarPlan'),
  /** The counselor's remark on the plan. Patients send `userid` 0 for themselves. */
  getWeekSuggestRemark: endpoint.post<{ userid: UserId; pat_bbsid?: BbsuserId }, string>(
    '/BloodSugarSuggest/getWeekSuggestRemark/2.9.4',
    textOf,
  ),
  setWeekSuggestRemark: endpoint.post<{ yhbh: Numeric<UserId>; pat_bbsid: Numeric<BbsuserId>; remark: string }, void>(
    '/BloodSugarSuggest/setWeekSuggestRemark/2.9.4',
  ),
  getWeekSuggestCommonWords: endpoint.post<void, { label: string }[]>(
    '/BloodSugarSuggest/getWeekSuggestCommonWords/2.9.3',
    recordsOf,
  ),

  /** The advice. The first is for patients, the others are for counselors, who also add to it and delete from it. */
  getDailySuggests: endpoint.getNew<void, DailySuggestionGroup[]>('/patient/sugarplan/getDailySuggests', readAdvice),
  DailySuggest: endpoint
    .getNew<{ yhbh?: UserId; bbsid: BbsuserId }, DailySuggestionGroup[]>(
      '/consultant/patientdetail/getDailySuggests',
      readAdvice,
    )
    .ofOwner('bbsid', '手机号'),
  SetDailySuggest: endpoint
    .postNew<{ bbsid: Numeric<BbsuserId>; suggesTypeID: number; content: string }, void>(
      '/consultant/patientdetail/setDailySuggest',
    )
    .ofOwner('bbsid', '手机号'),
  DelDailySuggest: endpoint
    .postNew<{ id: number; userid?: UserId; bbsid: Numeric<BbsuserId> }, void>(
      '/consultant/patientdetail/delDailySuggest',
    )
    .ofOwner('bbsid', '手机号'),
  /** The kinds of advice, and common advice to choose from. */
  DailySuggestOptions: endpoint.post<void, { SuggesTypeID: number; SuggesTypeName: string }[]>(
    '/BloodSugarSuggest/DailySuggestOptions/2.9.3',
    recordsOf,
  ),
  FastDailyTypeSugges: endpoint.post<void, { SuggesTypeName: string; DailySugges: { Content: string }[] }[]>(
    '/BloodSugarSuggest/FastDailyTypeSugges/2.9.3',
    readAdvice,
  ),
}
