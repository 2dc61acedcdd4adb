import { type Exercise, type ExerciseEntry, sportEndpoints, type SportRecord } from '@/api/sport'
import { formatToDay } from '@/common/dateFormat'
import { events } from '@/common/events'
import { getNew, postNew } from '@/common/request'
import { type EntryOptions, useDailyChanges } from '../dailyRecords/useDailyChanges'

/** An exercise with its day. */
export interface StoredExercise {
  nid: SportRecord['nid']
  ymd: string
  exercise: Exercise
}

/**
 * Enters, changes and deletes the patient's own exercises. Call it in setup, with `isNew` in the form for a new one.
 */
export function useExercises(options?: EntryOptions) {
  const { change, ...changes } = useDailyChanges<ExerciseEntry, StoredExercise>(
    {
      async load(page) {
        const days = await getNew(sportEndpoints.getSportRecord, page)
        return days.flatMap(({ nid, ymd, sportProject }) => sportProject.map((exercise) => ({ nid, ymd, exercise })))
      },
      idOf: ({ exercise }) => exercise.sportNid,
      isSame: (entry, { ymd, exercise }) =>
        formatToDay(entry.sportStartDate) === formatToDay(ymd)
        && String(entry.sportType) === String(exercise.sportType)
        && entry.sportMinute === Number(exercise.sportMinute)
        && entry.remark === exercise.remark,
      send: (entry) => postNew(sportEndpoints.createSport, entry),
      remove: ({ nid, exercise }) => postNew(sportEndpoints.delSport, { infoNid: nid, sportNid: exercise.sportNid }),
      lookAgain: () => events.emit('SAVE_SPORT_DATA_SUCCESS', {}),
    },
    options,
  )
  return {
    ...changes,
    edit: ({ nid, exercise }: StoredExercise, entry: ExerciseEntry) =>
      change(() => postNew(sportEndpoints.updateSport, { ...entry, infoNid: nid, sportNid: exercise.sportNid })),
  }
}
