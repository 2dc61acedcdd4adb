import { type User, worldOf } from './users'
import type { World } from './world'

/**
 * Data of a subject that belongs to somebody: `export const remindersOf = perOwner((patient: Patient, world) => …)`. An owner's
 * part is built when it is first asked for and then kept, so that what one screen saves the next one reads.
 */
export function perOwner<Owner extends User, Data>(build: (owner: Owner, world: World) => Data): Kept<Owner, Data> {
  return keeper((owner: Owner) => build(owner, worldOf(owner)))
}

/** The same for data that belong to no single user: `export const productsOf = perWorld((world) => …)`. */
export function perWorld<Data>(build: (world: World) => Data): Kept<World, Data> {
  return keeper(build)
}

interface Kept<Key, Data> {
  (key: Key): Data
  /** Whether these data have been built already. */
  isBuilt(key: Key): boolean
}

function keeper<Key extends object, Data>(build: (key: Key) => Data): Kept<Key, Data> {
  const kept = new WeakMap<Key, { data: Data }>()
  const dataOf = (key: Key): Data => {
    const entry = kept.get(key) ?? { data: build(key) }
    kept.set(key, entry)
    return entry.data
  }
  return Object.assign(dataOf, { isBuilt: (key: Key) => kept.has(key) })
}
