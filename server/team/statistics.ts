/*
 * Reckons a team's figures from its members' patients, readings, chats and workload. statisticsOf
 * gathers the members and their patients once, then hands these lists to the smaller functions.
 * attainmentOf takes any list of patients, so the same formula serves the ranking of members and
 * the comparison of lower teams.
 */
import type { TeamStatistic } from '@/api/statistics'
import { glucoseMark, glucoseOfWeek } from '../patientGroup/weeks'
import { subsets } from '../patientGroup/subsets'
import { daysWithCounselor } from '../patientGroup/care'
import { readingsOf } from '../glucose/data'
import { chatsOf } from '../hub/chats'
import { sumOf, workOf } from '../workload/data'
import { type Counselor, type Patient, worldOf } from '../world/users'
import { everybodyIn, type Team } from './data'

export const patientsIn = (members: readonly Counselor[]): Patient[] =>
  members.flatMap((member) => worldOf(member).users.patientsOf(member))

/** This week's readings on target, in per cent. */
export function attainmentOf(patients: readonly Patient[]): number {
  const readings = patients.flatMap((patient) => glucoseOfWeek(patient, 0))
  const onTarget = readings.filter((reading) => glucoseMark(reading) === 'normal')
  // Multiplying by 1000 and dividing by 10 after rounding keeps one decimal: 7 of 9 readings give
  // 777.8, then 778, then 77.8. Without readings the answer is 0, not NaN.
  return readings.length ? Math.round((1000 * onTarget.length) / readings.length) / 10 : 0
}

/** Messages between counselors and their patients. */
export function messagesOf(members: readonly Counselor[]): number {
  // The first member's world supplies the chats for the whole list, so the members must share one
  // world.
  const [counselor] = members
  if (!counselor) return 0
  const ids = new Set(members.map(({ id }) => id))
  // A chat between two listed members passes once, so its messages are not counted double.
  const private_ = chatsOf(worldOf(counselor)).all.filter(
    ({ group, members }) => !group && members.some((id) => ids.has(id)),
  )
  return private_.reduce((sum, { messages }) => sum + messages.length, 0)
}

/** The figures of a team, each under the number by which the app knows it. */
export function statisticsOf(team: Team): TeamStatistic[] {
  const members = everybodyIn(team)
  const patients = patientsIn(members)
  // A number without a subset counts nobody.
  const within = (way: number) => patients.filter(subsets[way]?.holds(team.leader) ?? (() => false)).length
  const mean = (sum: number) => (patients.length ? Math.round((10 * sum) / patients.length) / 10 : 0)
  const sum = (count: (patient: Patient) => number) => patients.reduce((total, patient) => total + count(patient), 0)
  // Members at 0 per cent, which includes those without readings, drop out before the best five
  // are taken.
  const best = members
    .map((member) => ({ username: member.name, ratio: attainmentOf(patientsIn([member])) }))
    .filter(({ ratio }) => ratio)
    .sort((one, other) => other.ratio - one.ratio)
    .slice(0, 5)
  const teams = team.teams.map((lower) => ({
    teamname: lower.name,
    ratio: attainmentOf(patientsIn(everybodyIn(lower))),
  }))
  const values: Readonly<Record<number, unknown>> = {
    1: members.length,
    2: patients.length,
    3: within(8),
    4: within(9),
    5: within(17),
    6: sumOf(members.flatMap(workOf)),
    7: sum((patient) => readingsOf(patient).length),
    8: mean(sum((patient) => glucoseOfWeek(patient, 0).length)),
    9: Math.round(mean(sum(daysWithCounselor))),
    10: messagesOf(members),
    12: best,
    13: teams,
  }
  // Object.entries turns the numbers into text keys in ascending order: '10' is followed by '12'.
  return Object.entries(values).map(([key, value]) => ({ key, value }))
}
