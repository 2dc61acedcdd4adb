import { expect, it } from 'vitest'
import { perOwner } from './collections'
import { sampleAccounts, type SampleAccountName } from './sampleAccounts'
import type { Patient } from './users'
import { World } from './world'

it('is the same for the same seed and day, and another for another seed', () => {
  const people = (seed?: string) => new World({ seed }).users.all
  expect(people()).toEqual(people())
  expect(people()).not.toEqual(people('other'))
})

it('holds every ready account in its state', () => {
  const { users, meters } = new World()
  const state = (name: SampleAccountName) => {
    const user = users.sample(name)
    return user.role === '3'
      ? {
          phone: !!user.phone,
          profile: !!user.diabetesType,
          meter: !!meters.of(user),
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

it("builds an owner's data once, whatever else was built before", () => {
  const readingsIn = (world: World) =>
    perOwner((patient: Patient) => [world.random('readings', patient.id).decimal(3, 20, 1)])
  const [first, second] = [new World(), new World()]
  const [patient, other] = first.users.all.filter((user) => user.role === '3') as [Patient, Patient]
  const [readings, sameReadings] = [readingsIn(first), readingsIn(second)]
  sameReadings(other)
  expect(readings(patient)).toEqual(sameReadings(patient))
  readings(patient).push(5.6)
  expect([readings(patient).length, sameReadings(patient).length]).toEqual([2, 1])
})
