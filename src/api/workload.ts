import { endpoint } from '@/common/endpoint'
import { envConfig } from '@/common/envConfig'
import type { AdminUserId, BbsuserId, SsoId } from '@/common/ids'
import {
  countOf,
  flagOf,
  innerRowsOf,
  isRow,
  isYes,
  numberOf,
  recordsOf,
  type Row,
  rowOf,
  rowsOf,
  textOf,
  texts,
} from './answers'
import { readOrders, type ShopOrderItem } from './shopOrder'

/** A number that is shown exactly as the server has written it; an empty text if it is missing. */
export type Figure = number | string

/** What brought in workload, and how much. */
export interface WorkloadEntry {
  title: string
  count_workload: Figure
}

/** One kind of workload with all that it has brought in. */
export interface WorkloadCategory extends WorkloadEntry {
  categoryid: number
  img: string
  /** May hold simple markup. */
  content: string
}

export interface WorkloadPanel {
  all: Figure
  current_month_add: Figure
  can_withdrawal: Figure
  category: WorkloadCategory[]
}

/** What one action of a category has brought in during one month. */
export interface WorkloadMonth extends WorkloadEntry {
  /** Only the first is shown. */
  title_tag: string[]
  /** There are entries to open. */
  show_serial: boolean
  actionid: number
  /** The year. */
  yeay: number
  month: number
}

interface WorkloadYear {
  count_workload: Figure
  detail: WorkloadMonth[]
}

/** One row of the list of workload from orders, or of the list for a member of a team. */
export interface GainedWorkload {
  title: string
  /** A second line. */
  content: string
  created_at: string
  workload: Figure
}

/** Entries without workload are not shown. */
export const hasWorkload = ({ count_workload }: WorkloadEntry): boolean => Number(count_workload) !== 0

const readEntry = (row: Row): WorkloadEntry => texts(row, 'title', 'count_workload')

function readMonth(row: Row): WorkloadMonth {
  const tags = Array.isArray(row.title_tag) ? row.title_tag : []
  return {
    ...readEntry(row),
    title_tag: tags.map(String),
    show_serial: isYes(row.show_serial),
    actionid: numberOf(row.actionid) ?? 0,
    yeay: numberOf(row.yeay) ?? 0,
    month: numberOf(row.month) ?? 0,
  }
}

export const readGainedWorkload = (answer: unknown): GainedWorkload[] =>
  rowsOf(answer).map((row) => texts(row, 'title', 'content', 'created_at', 'workload'))

/** The workload that a counselor and the patients bring in. */
export const workloadEndpoints = {
  /** What the tasks of this month can still bring in. */
  countThisMonthWaitWorkLoad: endpoint.getNew<void, Figure>('/TaskCentre/countThisMonthWaitWorkLoad', textOf),
  getWorkloadPanel: endpoint.getNew<void, WorkloadPanel>('/ConsultantWorkload/getWorkloadPanel', (answer) => {
    const row = rowOf(answer)
    return {
      ...texts(row, 'all', 'current_month_add', 'can_withdrawal'),
      category: innerRowsOf(row.category).map((category) => ({
        ...texts(category, 'img', 'title', 'content', 'count_workload'),
        categoryid: numberOf(category.categoryid) ?? 0,
      })),
    }
  }),
  getCategoryWorkloadEveryMonthDetail: endpoint.getNew<{ categoryid: number; year: number }, WorkloadYear>(
    '/ConsultantWorkload/getCategoryWorkloadEveryMonthDetail',
    (answer) => {
      const row = isRow(answer) ? answer : {}
      return { ...texts(row, 'count_workload'), detail: innerRowsOf(row.detail).map(readMonth) }
    },
  ),
  /** The entries behind one `WorkloadMonth`; `page` counts from 1. */
  getCategoryWorkloadMonthSerial: endpoint.getNew<
    { categoryid: number; actionid: number; year: number; month: number; page: number; size: number },
    WorkloadEntry[]
  >('/ConsultantWorkload/getCategoryWorkloadMonthSerial', (answer) => rowsOf(answer).map(readEntry)),
  currentMonthWorkloadDetail: endpoint.getNew<void, WorkloadEntry[]>(
    '/ConsultantWorkload/currentMonthWorkloadDetail',
    (answer) => rowsOf(answer).map(readEntry),
  ),

  patientWorkloadCount: endpoint.getNew<{ pat_bbs: BbsuserId }, number>('/ConsultantWorkload/patient/count', countOf),
  /** `page` counts from 1. */
  patientWorkloadSerials: endpoint.getNew<
    { pat_bbs: BbsuserId; page: number; size: number },
    (WorkloadEntry & { created_at: string })[]
  >('/ConsultantWorkload/patient/serials', recordsOf),
}

/** Full address of a static JSON file. It holds `code` 200 and the text as `data`, or a `msg`. */
const explanation = (name: string) => `${envConfig.staticFilesUrl}/app/workload/${name}.json`

/** What the store knows of a counselor's work, and what explains how it is counted. */
export const counselorWorkEndpoints = {
  /** The picture of the code by which patients join the counselor; `isFreshen` 1 makes a new code. */
  GetQrCodeProgram: endpoint.getStore<{ isFreshen: 0 | 1 }, { ProQRCode: string }>(
    '/AdminUser/GetQrCodeProgram',
    (answer) => texts(isRow(answer) ? answer : {}, 'ProQRCode'),
  ),
  /** Whether an SMS tells the counselor of each patient who joins by the code. */
  getConsultantMessageSmsSubScancodeStatus: endpoint.getNew<void, boolean>(
    '/MyHome/getConsultantMessageSmsSubScancodeStatus',
    flagOf,
  ),
  setConsultantMessageSmsSubScancodeStatus: endpoint.postNew<{ status: boolean }, void>(
    '/MyHome/setConsultantMessageSmsSubScancodeStatus',
  ),
  /** How many meters a patient has bought; in the first row. */
  GetMachineCount: endpoint.getStore<{ ssoUserId: SsoId }, { MachineCount: number }[]>(
    '/Order/GetMachineCount',
    recordsOf,
  ),
  /** A patient's orders, for the counselor. `page` counts from 1. */
  GetMyOrderAllList: endpoint.getStore<
    { ssoUserId: SsoId; adminUserId: AdminUserId; status: 0; page: number; pageSize: number },
    ShopOrderItem[]
  >('/Order/GetMyOrderAllListNew', readOrders),
  /** The workload from a counselor's orders or from one patient's. The other person's id is 0. `page` counts from 1. */
  GetMyOrderAllListNewV2: endpoint.getStore<
    { ssoUserId: SsoId; adminUserId: AdminUserId; status: 0; page: number; pageSize: number },
    GainedWorkload[]
  >('/V2/Order/GetMyOrderAllListNew', readGainedWorkload),

  WorkLoadExplainData: explanation('workloadExplain'),
  WorkloadRatioExplain: explanation('workloadRatioExplain'),
  WorkloadExplainTeam: explanation('workloadExplainTeam'),
  WorkloadRatioExplainTeam: explanation('workloadRatioExplainTeam'),
}
