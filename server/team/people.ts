/*
 * Adds three teams of counselors with their patients to the sample counselor's hospital, and
 * places them below the first team. The first person of the first list also becomes an account
 * that can be signed in to.
 */
import { md5 } from '../core/md5'
import { samplePassword } from '../world/sampleAccounts'
import { somePatient } from '../world/samplePeople'
import type { Counselor } from '../world/users'
import type { World } from '../world/world'
import { createTeam, lowerTeamsOf, type Team } from './data'

/**
 * Widens the type only, so that the name `teamMember` is known; the account itself is handed over
 * by `offer` below.
 */
declare module '../world/sampleAccounts' {
  interface SampleAccounts {
    teamMember: Counselor
  }
}

/** Each with the number of patients. */
const clinic = [
  ['许静', '护士长', 9],
  ['何永福', '主治医师', 6],
  ['梁思琪', '营养师', 4],
] as const
const ward = [
  ['邓海涛', '主治医师', 7],
  ['彭雅琴', '护士', 0],
] as const
const night = [
  ['曾少华', '住院医师', 3],
  ['潘月娥', '护士', 5],
] as const

/** The teams below that of the first hospital. */
export default function people(world: World) {
  const random = world.random('team')
  const { hospitalId, hospital, province, city } = world.users.sample('counselor')

  // Each counselor is added before their patients, who need the new id. A count of 0 adds none.
  const add = (persons: readonly (readonly [name: string, position: string, patients: number])[]) =>
    persons.map(([name, position, patients]) => {
      const counselor = world.users.addCounselor({ name, position, hospitalId, hospital, province, city })
      for (let count = 0; count < patients; count++)
        world.users.addPatient({ ...somePatient(random, world.now()), counselorId: counselor.id })
      return counselor
    })
  // The first person leads, so the list must not be empty; the cast hides that from the compiler.
  const team = (id: number, name: string, members: Counselor[], teams: Team[] = []) =>
    createTeam({ id, name, leader: members[0] as Counselor, members: () => members, teams })

  const [head, ...others] = add(clinic)
  if (!head) return
  Object.assign(head, { phone: '13800000007', passwordDigest: md5(samplePassword) })
  world.users.offer('teamMember', head, 'a counselor in a team that somebody else leads')
  // 513 lies inside 512, so the teams below the first one hold 3 + 2 + 2 = 7 counselors.
  lowerTeamsOf(world).push(
    team(511, '门诊控糖组', [head, ...others]),
    team(512, '病房随访组', add(ward), [team(513, '夜班组', add(night))]),
  )
}
