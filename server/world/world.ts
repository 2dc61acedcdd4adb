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

/** People whom a subject needs for itself: the function that `people.ts` in its folder exports. */
const peopleOfSubjects = await contributions(
  import.meta.glob<(world: World) => void>('../*/people.ts', { import: 'default' }),
)

/** The people of the sample data, their clock, their ids and their random numbers; each subject keeps its own data of them. */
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

  /** A generator of its own for one purpose, so that new data elsewhere leaves this one's data as it was. */
  random(purpose: string, ownerId = 0): Random {
    return createRandom(`${this.seed}/${purpose}/${ownerId}`)
  }

  /** An id for a record that a user creates. */
  nextId(): number {
    return ++this.lastId
  }
}
