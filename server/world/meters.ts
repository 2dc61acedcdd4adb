import { pictureAddress } from '../pictures'
import type { Random } from './random'
import { spareMeterNumbers } from './sampleAccounts'
import type { User, Users } from './users'

const meterModels = ['947', 'RT-3', 'RT-3 NET', 'RT-2'] as const

/** A networked glucose meter; it sends its readings to the server by itself. */
interface Meter {
  /** The device number, which its QR code holds. */
  number: string
  type: (typeof meterModels)[number]
  name: string
  img: string
  /** `id` of the patient to whom it is bound. */
  ownerId?: number
}

export class Meters {
  readonly all: Meter[] = []

  get(number: string): Meter | undefined {
    return this.all.find((meter) => meter.number === number)
  }

  of(user: User): Meter | undefined {
    return this.all.find((meter) => meter.ownerId === user.id)
  }

  add(number: string, type: Meter['type'], ownerId?: number) {
    const name = `沃岚血糖仪 ${type}`
    this.all.push({
      number,
      type,
      name,
      img: pictureAddress(name, 400, 400),
      ...(ownerId === undefined ? {} : { ownerId }),
    })
  }
}

/** Most patients with a profile have a meter; a few meters are still in their boxes. */
export function addSampleMeters(meters: Meters, users: Users, random: Random) {
  const [first, second, third] = spareMeterNumbers
  meters.add(first, '947')
  meters.add(second, 'RT-3')
  meters.add(third, 'RT-2')
  meters.add('ZQ947100000', '947', users.sample('patient').id)
  for (const user of users.all) {
    if (user.role !== '3' || !user.diabetesType || meters.of(user) || random.chance(0.2)) continue
    const type = random.pick(meterModels)
    meters.add(`ZQ${type.replace(/\W/g, '')}${user.userNumber}`, type, user.id)
  }
}
