import { contributions, useEach } from '../core/subjects'
import { createRandom, type Random } from './random'
import { addSamplePeople } from './samplePeople'
import { Users } from './users'

export interface WorldOptions {
  /** Another seed gives other people and other readings. */
  seed?: string
  /** The servers' clock; the sample data ends at the time it shows when the world is made. */
  now?: () => Date
}

/** People that only one subject needs. The function that adds them is exported by `people.ts` in its folder. */
const peopleOfSubjects = await contributions(
  import.meta.glob<(world: World) => void>('../*/people.ts', { import: 'default' }),
)

/** The sample world: people, clock, ids and random numbers. Each subject keeps its own data about the people. */
export class World {
  readonly seed: string
  readonly now: () => Date
  readonly users = new Users(this)
  private lastId = 900_000

  constructor({ seed = 'sample', now = () => new Date() }: WorldOptions = {}) {
    this.seed = seed
    this.now = now
    addSamplePeople(this.users, this.random('people'), now())
    useEach(peopleOfSubjects, (add, path) => this.users.addFrom(path, add))
  }

  /** Random numbers for a single purpose. So new sample data in one place do not change those in another. */
  random(purpose: string, ownerId = 0): Random {
    return createRandom(`${this.seed}/${purpose}/${ownerId}`)
  }

  /** An id for a record that a user creates. */
  nextId(): number {
    return ++this.lastId
  }
}
