import { endpoint } from '@/common/endpoint'
import type { BbsuserId, SsoId, UserId } from '@/common/ids'
import {
  figures,
  idOf,
  innerRowsOf,
  isRow,
  numberOf,
  numbers,
  type Row,
  rowIfAny,
  rowsOf,
  textOf,
  texts,
} from './answers'

/** Figures under their names, in the order in which they are shown; a number may come as a text. */
export type Figures = Readonly<Record<string, number | string | null>>

/** A table of figures has one row. It is empty when there is nothing to tell, as for a new counselor. */
export type FigureTable = readonly Figures[]

export interface NamedCount {
  name: string | null
  value: number | string
}

/** How many patients a counselor has, in all and by several groupings. */
export interface PatientCounts {
  /** `UserCount` all, `UserNewCount` new this week, `UserMachineCount` with a meter, `UserBloodSugarCount` with readings, `OrderUserCount` with an order. */
  Table1: FigureTable
  /** By kind of diabetes. */
  Table2: FigureTable
  /** By the course of the disease. */
  Table3: FigureTable
  /** By complication. */
  Table4: readonly { Name: string; UserCount: number | string }[]
  /** By age. */
  Table5: FigureTable
  /** By sex. */
  Table6: readonly NamedCount[]
  /** By the body mass index. */
  Table7: readonly NamedCount[]
}

export interface PatientsGlucose {
  /** "本周达标率": per cent; so are `空腹达标率` and `各时段比例`. */
  达标率: FigureTable
  空腹达标率: FigureTable
  /** `低血糖发生人数`, `高血糖发生人数`, `总人数`. */
  本周发生人数: FigureTable
  上周发生人数: FigureTable
  /** This week's readings: `高血糖次数` …, `高血糖比例` … (fractions from 0 to 1) and `均值` (mmol/L). */
  血糖比例: FigureTable
  /** "早餐前实际": mmol/L. */
  各时段实际均值: FigureTable
  /** The same averages for the whole system, in the same order. */
  各时段标准均值: FigureTable
  /** "早餐前达标", "早餐前高血糖", "早餐前低血糖" of each period in the same order; null where nothing was measured. */
  各时段比例: FigureTable
}

/** How a patient keeps to the plan of tests. */
export interface PlanPatient {
  Bbsuserid: BbsuserId
  UserId: UserId
  SsoId: SsoId
  Name: string
  /** How many tests were done, and how many were planned. */
  Count: number | string
  Total: number | string
  /** The period of the plan, such as "周". */
  Unit: string
  /** Estimated from the readings. */
  HbA1c: string
}

const planCounts = [
  'ExistPlanCount',
  'NotPlanCount',
  'ThisWeekPlainTest',
  'ThisWeekRealityTest',
  'LastWeekRealityTest',
  'ThisWeekRealityTestRatio',
  'RealityTestAvgRatio',
  'ExistSportPlanCount',
  'NotSportPlanCount',
  'ExistDietPlanCount',
  'NotDietPlanCount',
] as const

/** Numbers of patients; the two `…Ratio` are per cent of the planned tests. */
export interface PatientPlans extends Readonly<Record<(typeof planCounts)[number], number | undefined>> {
  /** Those who keep to their plans best and worst. */
  GoodOfPatientTestSugar: readonly PlanPatient[]
  GeneralOfPatientTestSugar: readonly PlanPatient[]
}

/** The averages are in mmHg, the ratios fractions from 0 to 1. */
export interface DayPartPressure {
  AvgPressureHigh?: number | string | null
  AvgPressureLow?: number | string | null
  NormalRatio?: number | string | null
  HighRatio?: number | string | null
  LowRatio?: number | string | null
}

export interface PatientsPressure {
  /** "本周达标率": a fraction from 0 to 1. */
  血压达标率: Figures
  /** `本周`, `上周`, `总人数`. */
  低血压发生人数: Figures
  高血压发生人数: Figures
  /** This week's readings: `高血压次数` …, `高血压占比` … (fractions from 0 to 1). */
  本周血压比例: Figures
  /** The whole system and the counselor's patients, each with morning, afternoon and evening in this order. */
  各时段血压: { 系统: readonly DayPartPressure[]; 患者: readonly DayPartPressure[] }
}

/** One figure of a team, or a list for a chart. `key` is a number that says which. */
export interface TeamStatistic {
  key: string
  value: unknown
}

const tables = <Name extends string>(row: Row, ...names: Name[]) =>
  Object.fromEntries(names.map((name) => [name, innerRowsOf(row[name]) as FigureTable])) as Record<Name, FigureTable>
const figureRows = <Name extends string>(row: Row, ...names: Name[]) =>
  Object.fromEntries(names.map((name) => [name, (isRow(row[name]) ? row[name] : {}) as Figures])) as Record<
    Name,
    Figures
  >

const readNamedCount = ({ name, value }: Row): NamedCount => ({
  name: name === null ? null : textOf(name),
  value: numberOf(value) ?? 0,
})

const readPlanPatients = (rows: unknown): PlanPatient[] =>
  innerRowsOf(rows).map((row) => ({
    ...row,
    Bbsuserid: idOf(row.Bbsuserid),
    UserId: idOf(row.UserId),
    SsoId: idOf(row.SsoId),
    ...texts(row, 'Name', 'Count', 'Total', 'Unit', 'HbA1c'),
  }))

/** A list of three, in which a missing part of the day keeps its place. */
const dayParts = (rows: unknown): DayPartPressure[] =>
  [0, 1, 2].map((index) => {
    const row: unknown = Array.isArray(rows) ? rows[index] : undefined
    return isRow(row) ? row : {}
  })

/** Statistics about all patients of the counselor who asks. */
export const statisticsEndpoints = {
  GetGlucoseStatistic: endpoint.getNew<void, PatientsGlucose>(
    '/consultant/allpatientstatistics/getSugarData',
    (answer) =>
      tables(
        rowIfAny(answer),
        '达标率',
        '空腹达标率',
        '本周发生人数',
        '上周发生人数',
        '血糖比例',
        '各时段实际均值',
        '各时段标准均值',
        '各时段比例',
      ),
  ),
  PatientCount: endpoint.getNew<void, PatientCounts>('/consultant/allpatientstatistics/getBasicInfo', (answer) => {
    const row = rowIfAny(answer)
    return {
      ...tables(row, 'Table1', 'Table2', 'Table3', 'Table5'),
      Table4: innerRowsOf(row.Table4).map((people) => ({ ...texts(people, 'Name'), ...numbers(people, 'UserCount') })),
      Table6: innerRowsOf(row.Table6).map(readNamedCount),
      Table7: innerRowsOf(row.Table7).map(readNamedCount),
    }
  }),
  UserPlanStatistics: endpoint.getNew<void, PatientPlans>('/consultant/allpatientstatistics/getSugarPlan', (answer) => {
    const row = rowIfAny(answer)
    return {
      ...figures(row, ...planCounts),
      GoodOfPatientTestSugar: readPlanPatients(row.GoodOfPatientTestSugar),
      GeneralOfPatientTestSugar: readPlanPatients(row.GeneralOfPatientTestSugar),
    }
  }),
  getBloodpressureData: endpoint.getNew<void, PatientsPressure>(
    '/consultant/allpatientstatistics/getBloodpressureData',
    (answer) => {
      const row = rowIfAny(answer)
      const parts = isRow(row.各时段血压) ? row.各时段血压 : {}
      return {
        ...figureRows(row, '血压达标率', '低血压发生人数', '高血压发生人数', '本周血压比例'),
        各时段血压: { 系统: dayParts(parts.系统), 患者: dayParts(parts.患者) },
      }
    },
  ),
  /** The figures of a team, for its administrator. */
  getTeamStatistics: endpoint.getNew<{ teamid: number }, TeamStatistic[]>(
    '/ConsultantTeam/getTeamStatistics',
    (answer) => rowsOf(answer).map(({ key, value }) => ({ key: textOf(key), value })),
  ),
}
