/*
 * Lets patients list, add, change and delete their exercise, and counselors read it. The records
 * form a list of days, each holding its exercises, and every handler works on the list that
 * `sportOf` returns. Changes go through `find`, `store` and `remove`, which keep one entry per
 * date, the latest first, and no day without exercises.
 */
import { type Exercise, type ExerciseEntry, sportEndpoints, type SportRecord } from '@/api/sport'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { patientFor } from '../core/patientFor'
import { refusalCode, refuse } from '../core/refuse'
import type { Patient } from '../world/users'
import type { World } from '../world/world'
import { sportOf, sportTypes } from './data'

/** What patients write down of their exercise. Their counselors read it. */
export default function sport({ newApi: { counselors, patients }, world }: LocalServers) {
  patients.onGet(sportEndpoints.getSportProjectSelect, () => sportTypes)
  patients.onGet(sportEndpoints.getSportRecord, ({ page, size }, patient) => pageOf(sportOf(patient), page, size))
  counselors.onGet(sportEndpoints.getEverySportRecord, ({ page, size, patuser }, counselor) =>
    pageOf(sportOf(patientFor(counselor, { BbsuserId: patuser })), page, size),
  )

  patients.on(sportEndpoints.createSport, (entry, patient) => store(patient, exerciseOf(entry, world.nextId()), world))
  patients.on(sportEndpoints.updateSport, ({ infoNid, sportNid, ...entry }, patient) => {
    const { day, index } = find(patient, infoNid, sportNid)
    // The new entry is checked before anything is removed, so a refused update leaves the old
    // exercise as it was. The exercise keeps its id even when it moves to another day.
    const exercise = exerciseOf(entry, sportNid)
    // On an unchanged date the exercise keeps its place within the day. Otherwise it leaves the
    // old day, which may vanish, and joins the end of the new one.
    if (day.ymd === entry.sportStartDate) day.sportProject[index] = exercise
    else {
      remove(patient, day, index)
      store(patient, exercise, world)
    }
  })
  patients.on(sportEndpoints.delSport, ({ infoNid, sportNid }, patient) => {
    const { day, index } = find(patient, infoNid, sportNid)
    remove(patient, day, index)
  })
}

function exerciseOf({ sportType, sportMinute, sportStartDate, remark }: ExerciseEntry, sportNid: Exercise['sportNid']) {
  // The type's id may arrive as text, so "2" and 2 both find 快走. The stored id and name come from
  // `sportTypes`, not from the request.
  const type = sportTypes.find(({ id }) => id === Number(sportType)) ?? refuse(refusalCode.refused, '运动类型不存在')
  if (typeof sportMinute !== 'number') refuse(refusalCode.refused, '运动时长不正确')
  if (!/^\d{4}-\d\d-\d\d$/.test(sportStartDate)) refuse(refusalCode.refused, '日期不正确')
  return { sportNid, sportType: type.id, sportTypeName: type.label, sportMinute, sportStartDate, remark }
}

function store(patient: Patient, exercise: Exercise, world: World): void {
  const { sportStartDate: ymd } = exercise
  const days = sportOf(patient)
  const day = days.find((known) => known.ymd === ymd)
  if (day) day.sportProject.push(exercise)
  else days.push({ nid: world.nextId(), ymd, sportProject: [exercise] })
  // Dates written as year, month and day sort as text in the order of time, so comparing in
  // reverse puts the latest first.
  days.sort((one, other) => other.ymd.localeCompare(one.ymd))
}

/**
 * Ids are compared as text, so numbers and strings match. An unknown day gives index -1 and ends
 * in the same refusal as an unknown exercise.
 */
function find(patient: Patient, infoNid: SportRecord['nid'], sportNid: Exercise['sportNid']) {
  const day = sportOf(patient).find((known) => String(known.nid) === String(infoNid))
  const index = day?.sportProject.findIndex((exercise) => String(exercise.sportNid) === String(sportNid)) ?? -1
  return day && index >= 0 ? { day, index } : refuse(refusalCode.refused, '运动记录不存在')
}

function remove(patient: Patient, day: SportRecord, index: number): void {
  day.sportProject.splice(index, 1)
  if (!day.sportProject.length) sportOf(patient).splice(sportOf(patient).indexOf(day), 1)
}
