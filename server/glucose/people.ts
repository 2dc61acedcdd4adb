/*
 * Adds a counselor and a patient to the sample world, and registers the patient so that reading
 * the list makes new meter readings appear.
 */
import { md5 } from '../core/md5'
import { samplePassword } from '../world/sampleAccounts'
import type { Patient } from '../world/users'
import type { World } from '../world/world'
import { reportingPatients } from './data'

/**
 * Merges the new name into the shared interface, so that offer accepts it with its type.
 */
declare module '../world/sampleAccounts' {
  interface SampleAccounts {
    meterPatient: Patient
  }
}

export default function people(world: World) {
  const { users } = world
  const { hospitalId, hospital, province, city } = users.sample('counselor')
  const counselor = users.addCounselor({ name: '高慧敏', hospitalId, hospital, province, city })
  const patient = users.addPatient({
    name: '罗建国',
    sex: '男',
    birthDate: '1961-10-22',
    phone: '13800000013',
    passwordDigest: md5(samplePassword),
    diabetesType: '2型',
    diabetesDate: '2015-06-01',
    heightCm: 171,
    weightKg: 74,
    counselorId: counselor.id,
  })
  users.offer('meterPatient', patient, 'a patient whose meter sends a new reading every minute')
  // A last report at time 0 is long past, so the first call of readingsOf adds a reading at once.
  reportingPatients(world).set(patient, 0)
}
