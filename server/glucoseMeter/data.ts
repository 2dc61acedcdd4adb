import { type MeterNumber, meterNumber } from '@/common/ids'
import { pictureAddress } from '../core/pictures'
import { perWorld } from '../world/collections'
import { spareMeterNumbers } from '../world/sampleAccounts'
import { isNew, type Patient, type User, worldOf } from '../world/users'

const models = ['947', 'RT-3', 'RT-3 NET', 'RT-2'] as const

/** A networked glucose meter; it sends its readings to the server by itself. */
interface Meter {
  /** The device number, which its QR code holds. */
  number: MeterNumber & string
  type: (typeof models)[number]
  name: string
  img: string
  owner?: Patient
}

/** Every meter that was made: most patients with a profile have one, a few are still in their boxes. */
export const metersOf = perWorld((world): Meter[] => {
  const [first, second, third] = spareMeterNumbers
  const sample = world.users.sample('patient')
  return [
    createMeter(first, '947'),
    createMeter(second, 'RT-3'),
    createMeter(third, 'RT-2'),
    createMeter('ZQ947100000', '947', sample),
    ...world.users.patients().flatMap((patient) => (patient === sample ? [] : sampleMeters(patient))),
  ]
})

/** The meter that a patient of the sample data has, if any. */
export function sampleMeters(patient: Patient): Meter[] {
  const random = worldOf(patient).random('meters', patient.id)
  if (isNew(patient) || random.chance(0.2)) return []
  const type = random.pick(models)
  return [createMeter(`ZQ${type.replace(/\W/g, '')}${patient.userNumber}`, type, patient)]
}

export function meterOf(user: User): Meter | undefined {
  return metersOf(worldOf(user)).find(({ owner }) => owner === user)
}

function createMeter(number: string, type: Meter['type'], owner?: Patient): Meter {
  const name = `沃岚血糖仪 ${type}`
  return { number: meterNumber(number), type, name, img: pictureAddress(name, 400, 400), ...(owner && { owner }) }
}
