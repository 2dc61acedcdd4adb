import { endpoint } from '@/common/endpoint'
import type { BbsuserId } from '@/common/ids'
import { givenNumber, idOf, innerRowsOf, recordsOf, rowsOf, textOf, texts } from './answers'

type Id = string | number

/** What a patient has entered about one day's exercise. */
export interface SportRecord {
  nid: Id
  /** The day. */
  ymd: string
  sportProject: Exercise[]
}

export interface Exercise {
  sportNid: Id
  /** The kind of exercise and its name. */
  sportType: Id
  sportTypeName: string
  sportMinute: number | string | null
  /** The day, "yyyy-MM-dd". */
  sportStartDate: string
  remark: string
}

/** An exercise as it is sent. */
export type ExerciseEntry = Pick<Exercise, 'sportType' | 'sportStartDate' | 'remark'> & { sportMinute: number }

const readDays = (answer: unknown): SportRecord[] =>
  rowsOf(answer).map(({ nid, ymd, sportProject }) => ({
    nid: idOf(nid),
    ymd: textOf(ymd),
    sportProject: innerRowsOf(sportProject).map((exercise) => ({
      ...exercise,
      sportNid: idOf(exercise.sportNid),
      sportType: idOf(exercise.sportType),
      sportMinute: givenNumber(exercise.sportMinute),
      ...texts(exercise, 'sportTypeName', 'sportStartDate', 'remark'),
    })),
  }))

/** What patients write down about their exercise. */
export const sportEndpoints = {
  getSportProjectSelect: endpoint.getNew<void, { id: Id; label: string }[]>(
    '/patientsport/getSportProjectSelect',
    recordsOf,
  ),
  /** `page` counts from 1, the latest day comes first. */
  getSportRecord: endpoint.getNew<{ page: number; size: number }, SportRecord[]>(
    '/patientsport/getSportRecord',
    readDays,
  ),
  createSport: endpoint.postNew<ExerciseEntry, void>('/patientsport/createSport'),
  /** `infoNid` is the day's `nid`. */
  updateSport: endpoint.postNew<ExerciseEntry & { infoNid: Id; sportNid: Id }, void>('/patientsport/updateSport'),
  delSport: endpoint.postNew<{ infoNid: Id; sportNid: Id }, void>('/patientsport/delSport'),
  /** The records of a counselor's patient. */
  getEverySportRecord: endpoint.getNew<{ page: number; size: number; patuser: BbsuserId }, SportRecord[]>(
    '/consultant/patientsport/getEverySportRecord',
    readDays,
  ),
}

declare module '@/common/events' {
  interface AppEvents {
    /** An exercise was entered or changed, or deleted. */
    SAVE_SPORT_DATA_SUCCESS: NoPayload
    DELETE_SPORT_DATA_SUCCESS: NoPayload
  }
}
