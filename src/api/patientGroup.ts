import { endpoint } from '@/common/endpoint'
import type { BbsuserId, Numeric, SsoId, UserId } from '@/common/ids'
import { noValue } from '@/common/numberFormat'
import {
  figures,
  flags,
  idOf,
  innerRowsOf,
  isRow,
  isYes,
  numberOf,
  numbers,
  recordsOf,
  type Row,
  rowOf,
  rowsOf,
  textOf,
  texts,
} from './answers'

/** A named group of a counselor's patients. */
export interface PatientGroup {
  /** Says by which rule the server chooses the patients; 1000 for a group that the counselor has put together. */
  WayId: number
  Way: string
  /** Unknown when the server does not say it. */
  PatientsCount?: number
  /** Id of a counselor's own group, else "0". */
  DataId: string
}

const ownGroupWay = 1000

/** Leaves out groups without any id, since they could not be opened. */
const readGroups = (answer: unknown): PatientGroup[] =>
  rowsOf(answer).flatMap((row) => {
    const DataId = textOf(row.DataId) || '0'
    const WayId = numberOf(row.WayId) ?? (Number(DataId) ? ownGroupWay : undefined)
    if (WayId === undefined) return []
    return { WayId, Way: textOf(row.Way) || noValue, PatientsCount: numberOf(row.PatientsCount), DataId }
  })

/** One row of a counselor's patient lists. */
export interface PatientSummary {
  /** Community user id, also the chat id. */
  BbsuserId: BbsuserId
  /** User number. */
  UserId: UserId
  Workload: number
  /** Single-sign-on id. */
  SsoId: SsoId
  /** The counselor's own name for the patient, or the server's word for how the patient came. */
  UserRemark: string | null
  UserName: string | null
  /** Address of the head picture. */
  UserImg: string
  /** Orders in the shop. */
  OrderNum: number
  NotReadMessage: number
  NotReadSugar: number
  /** The latest glucose readings. */
  Sugar: SummaryReading[] | null
  /** The latest blood pressures, in mmHg. */
  BloodpRessure: { high: number | undefined; low: number | undefined; pressureTime: string }[] | null
  /** Relatives who follow the patient's readings. */
  UserFriends: { friendName: string }[] | null
  /** Who has invited the patient, ready to be shown. */
  tag_inviter_consultant: string | null
}

declare module '@/common/events' {
  interface AppEvents {
    /** The counselor has seen what was new of a patient. */
    patientRead: Partial<Pick<PatientSummary, 'BbsuserId' | 'UserId' | 'NotReadMessage' | 'NotReadSugar'>>
  }
}

export interface SummaryReading {
  /** Running number, from 1. */
  Num: number | string
  /** mmol/L; -999 below the meter's range, 999 above it. */
  SugarValue: number | string
  /** The server's judgement. */
  SugarMark: '高' | '达标' | '低' | (string & {})
  /** 66 for a manual entry. */
  dataSource: number
  SugarTime: string
}

/** A page of a patient list. The server filters and sorts; an empty text sets no condition. */
export interface PatientListQuery {
  /** From 1. */
  page: number
  pageSize: number
  search: string
  /** 1 by the day of joining, 2 by the time of the latest reading. */
  order?: 1 | 2
  /** Days of the latest reading, "yyyy-MM-dd". */
  latestSugarStart?: string
  latestSugarEnd?: string
  latestSugarHealthy?: '高' | '低' | '达标' | ''
  /** Days of joining, "yyyy-MM-dd". */
  bindDocStart?: string
  bindDocEnd?: string
}

/** Names a group by both of its ids. `dataId` is 0 if the server chooses the patients. */
export interface GroupReference {
  wayId: number | string
  dataId: number | string | null
}

/** The subsets that a group filter offers, under their section titles. */
export type GroupFilterCatalogue = Record<string, { id: number; name: string }[]>

const readCatalogue = (answer: unknown): GroupFilterCatalogue =>
  Object.fromEntries(Object.entries(isRow(answer) ? answer : {}).map(([title, entries]) => [title, recordsOf(entries)]))

/** A value may be a text with more decimals, such as "-999.0". */
const readSummaryReading = (row: Row): SummaryReading => ({
  ...numbers(row, 'Num', 'dataSource'),
  ...texts(row, 'SugarMark', 'SugarTime'),
  SugarValue: numberOf(row.SugarValue) ?? textOf(row.SugarValue),
})

export const readPatients = (answer: unknown): PatientSummary[] =>
  rowsOf(answer).map((row) => ({
    ...row,
    BbsuserId: idOf(row.BbsuserId),
    UserId: idOf(row.UserId),
    SsoId: idOf(row.SsoId),
    ...numbers(row, 'Workload', 'OrderNum', 'NotReadMessage', 'NotReadSugar'),
    ...texts(row, 'UserRemark', 'UserName', 'UserImg', 'tag_inviter_consultant'),
    Sugar: innerRowsOf(row.Sugar).map(readSummaryReading),
    BloodpRessure: innerRowsOf(row.BloodpRessure).map((pressure) => ({
      ...figures(pressure, 'high', 'low'),
      ...texts(pressure, 'pressureTime'),
    })),
    UserFriends: innerRowsOf(row.UserFriends).map((friend) => texts(friend, 'friendName')),
  }))

/** A patient in a list in which the counselor ticks some. */
export interface SelectablePatient {
  /** 0 for a patient who cannot be written to. */
  BbsuserId: BbsuserId
  UserId: UserId
  UserName: string
  UserImg: string
  UserRemark: string
  /**
   * Whether the patient is already in the group whose members are being chosen; only `getGroupMemberManagePatients` says it.
   */
  IsExist?: boolean
}

const readOpenness = (answer: unknown) => flags(rowOf(answer), 'opengroup')

const readMembership = (answer: unknown): SelectablePatient[] =>
  recordsOf<SelectablePatient>(answer).map((patient) => ({ ...patient, IsExist: isYes(patient.IsExist) }))

/** The groups of a counselor's patients. */
export const patientGroupEndpoints = {
  /** The subsets of the glucose workbench, then those of the blood-pressure workbench. */
  getWorkBenchGroups: endpoint.getNew<void, PatientGroup[]>(
    '/consultant/patientgroup/getWorkBenchGroups/v2',
    readGroups,
  ),
  getWorkBenchBpGroups: endpoint.getNew<void, PatientGroup[]>(
    '/consultant/patientgroup/getWorkBenchPressureGroups',
    readGroups,
  ),
  getPatientGroups: endpoint.getNew<void, PatientGroup[]>('/consultant/patientgroup/getPatientGroups', readGroups),
  /** Whether the counselor may open a group to the other members of the team. */
  getPatientGroupCreateOptions: endpoint.getNew<void, { opengroup: boolean }>(
    '/consultant/patientgroup/getPatientGroupCreateOptions',
    readOpenness,
  ),
  /** Whether this group is open to the other members of the team. `groupid` is its `DataId`. */
  getGroupConfig: endpoint.getNew<{ groupid: string | number }, { opengroup: boolean }>(
    '/consultant/patientgroup/getGroupConfig',
    readOpenness,
  ),

  getAllPatients: endpoint.getNew<PatientListQuery, PatientSummary[]>(
    '/consultant/patientgroup/getAllPatients',
    readPatients,
  ),
  getGroupPatients: endpoint.getNew<PatientListQuery & GroupReference, PatientSummary[]>(
    '/consultant/patientgroup/getGroupPatients',
    readPatients,
  ),
  /** The patients whom the counselor's team has opened to its members. */
  getOpenTeamPatients: endpoint.getNew<PatientListQuery, PatientSummary[]>(
    '/consultant/patientgroup/getOpenTeamPatients',
    readPatients,
  ),
  getPatientListQueryGroup: endpoint.getNew<void, GroupFilterCatalogue>(
    '/consultant/patientgroup/getPatientListQueryGroup',
    readCatalogue,
  ),

  /** The patients who can get a mass message. `dataId` is always the text "null". */
  getMassMessagePatients: endpoint.getNew<GroupReference, SelectablePatient[]>(
    '/consultant/patientgroup/getMassMessagePatients',
    recordsOf,
  ),
  /** The patients who can be members of a group. */
  getGroupMemberManagePatients: endpoint.getNew<GroupReference, SelectablePatient[]>(
    '/consultant/patientgroup/getGroupMemberManagePatients',
    readMembership,
  ),

  /** The groups that the counselor has put together. */
  getMyCustomPatientGroups: endpoint.getNew<void, PatientGroup[]>(
    '/consultant/patientgroup/getMyCustomPatientGroups',
    readGroups,
  ),
  createGroup: endpoint.postNew<{ name: string; openGroup: boolean }, void>('/consultant/patientgroup/createGroup'),
  updateGroupName: endpoint.postNew<{ name: string; dataId: string; openGroup: boolean }, void>(
    '/consultant/patientgroup/updateGroupName',
  ),
  delGroup: endpoint.postNew<GroupReference, void>('/consultant/patientgroup/delGroup'),
  /** Makes these patients the members, and nobody else. */
  setGroupPatients: endpoint.postNew<
    {
      dataId: string
      patients: { userId: UserId; bbsuserId: BbsuserId }[]
    },
    void
  >('/consultant/patientgroup/setGroupPatients'),
  /** Adds patients by their community user ids. */
  addGroupPatients: endpoint.postNew<{ groupid: number; patients: Numeric<BbsuserId>[] }, void>(
    '/consultant/patientgroup/addGroupPatients',
  ),
}
