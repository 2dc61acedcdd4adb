/*
 * Checks that the sample world can be reproduced. Most of the tests make two worlds and compare
 * them: people by seed, ids by the subject that adds them, and lazily built data by its owner. One
 * test pins the state of the ready accounts instead, so a change to the sample people can show up
 * there.
 */
import { expect, it } from 'vitest'
import { meterOf } from '../glucoseMeter/data'
import { perOwner } from './collections'
import { sampleAccounts, type SampleAccountName } from './sampleAccounts'
import type { Patient } from './users'
import { World } from './world'

it('is the same for the same seed and day, and another for another seed', () => {
  // An omitted seed arrives as undefined, for which World takes 'sample', so the two calls below
  // compare separate worlds of one seed.
  const people = (seed?: string) => new World({ seed }).users.all
  expect(people()).toEqual(people())
  expect(people()).not.toEqual(people('other'))
})

it('holds every ready account in its state', () => {
  const { users } = new World()
  const state = (name: SampleAccountName) => {
    const user = users.sample(name)
    return user.role === '3'
      ? {
          phone: !!user.phone,
          profile: !!user.diabetesType,
          meter: !!meterOf(user),
          counselor: !!users.counselorOf(user),
        }
      : { review: user.review.state, patients: users.patientsOf(user).length }
  }
  expect(
    Object.fromEntries(Object.keys(sampleAccounts).map((name) => [name, state(name as SampleAccountName)])),
  ).toEqual({
    newUser: { phone: true, profile: false, meter: false, counselor: false },
    patient: { phone: true, profile: true, meter: true, counselor: true },
    patientWithoutPhone: { phone: false, profile: true, meter: true, counselor: true },
    counselor: { review: 2, patients: 86 },
    counselorUnderReview: { review: 1, patients: 0 },
  })
})

it("gives a subject's people the same ids, whoever else adds some", () => {
  const addedIn = ({ users }: World) => {
    // The slice relies on new people being appended to users.all.
    const before = users.all.length
    users.addFrom('team', () => ['甲', '乙'].forEach((name) => users.addPatient({ name })))
    return users.all.slice(before).map(({ id, userNumber }) => [id, userNumber])
  }
  // A single counter for all would fail here, since two more people come before the team's.
  const busy = new World()
  busy.users.addFrom('live', ({ users }) => users.addPatient({ name: '丙' }))
  busy.users.addPatient({ name: '丁' })
  expect(addedIn(busy)).toEqual(addedIn(new World()))
})

it("builds an owner's data once, whatever else was built before", () => {
  const valuesOf = perOwner((patient: Patient, world) => [world.random('values', patient.id).decimal(3, 20, 1)])
  const [first, second] = [new World(), new World()].map(({ users }) => users.patients())
  const [[patient, other], [samePatient, sameOther]] = [first, second] as [Patient[], Patient[]] as [
    [Patient, Patient],
    [Patient, Patient],
  ]
  // The second world builds the other patient first, so values that depended on the order of
  // building would differ.
  valuesOf(sameOther)
  expect([valuesOf(patient), valuesOf(other)]).toEqual([valuesOf(samePatient), valuesOf(sameOther)])
  // The pushed value stays, as later calls give the same array, while the equal patient of the
  // other world keeps one value.
  valuesOf(patient).push(5.6)
  expect([valuesOf(patient).length, valuesOf(samePatient).length]).toEqual([2, 1])
})
