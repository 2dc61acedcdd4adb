import type { ReturnHospitalState } from '@/api/hospitalData'
import type { GlucoseTarget } from '@/api/sugarPlan'
import type { SplashAdvert } from '@/common/startupEndpoints'
import { buildAccount } from './account'
import { BpMeters } from './bpMeters'
import { perOwner } from './collections'
import { buildReadings } from './glucose'
import { addSampleMeters, Meters } from './meters'
import { createRandom, type Random } from './random'
import { addSamplePeople } from './samplePeople'
import { buildTestPlan } from './testPlan'
import { type Patient, type User, Users } from './users'

export interface WorldOptions {
  /** Another seed gives other people and other readings. */
  seed?: string
  /** The servers' clock; the sample data ends at the time it shows when the world is made. */
  now?: () => Date
}

/**
 * Everything the local servers know. An area adds its data as one line here: `perOwner(…)` for what belongs to one user,
 * `shared(…)` for what belongs to all; both are built only when a handler first asks.
 */
export class World {
  readonly seed: string
  readonly now: () => Date
  readonly users = new Users()
  readonly meters = new Meters()
  readonly bpMeters: BpMeters
  readonly account = perOwner((user: User) => buildAccount(user, this))
  /** Glucose readings, newest first. */
  readonly readings = perOwner((patient: Patient) => buildReadings(patient, this))
  readonly glucoseTarget = perOwner((_: Patient): GlucoseTarget => ({
    cqdxt: '3.9',
    cqgxt: '7.0',
    chdxt: '3.9',
    chgxt: '10.0',
    refer: 0,
  }))
  readonly testPlan = perOwner((_: Patient) => buildTestPlan())
  readonly returnConsent = perOwner((_: Patient): ReturnHospitalState => ({
    label: '<p>您的主治医生希望了解您出院后的血糖。同意后，您的血糖数据将<b>同步给您就诊的医院</b>。</p>',
    isAgree: 0,
    hasModule: 0,
  }))
  /** What the update centre's checks find. */
  update: 'none' | 'silent' | 'prompt' | 'native' = 'none'
  splashAdverts: SplashAdvert[] = []
  private lastId = 900_000

  constructor({ seed = 'sample', now = () => new Date() }: WorldOptions = {}) {
    this.seed = seed
    this.now = now
    addSamplePeople(this.users, this.random('people'), now())
    addSampleMeters(this.meters, this.users, this.random('meters'))
    this.bpMeters = new BpMeters(this.users)
  }

  /** A generator of its own for one purpose, so that new data elsewhere leaves this one's data as it was. */
  random(purpose: string, ownerId = 0): Random {
    return createRandom(`${this.seed}/${purpose}/${ownerId}`)
  }

  /** An id for a record that a user creates. */
  nextId(): number {
    return ++this.lastId
  }
}
