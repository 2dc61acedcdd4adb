import type { World } from '../world/world'

/** What an area keeps for a world: built when it is first asked for, gone with the world. */
export function perWorld<Data>(build: (world: World) => Data): (world: World) => Data {
  const kept = new WeakMap<World, { data: Data }>()
  return (world) => {
    const entry = kept.get(world) ?? { data: build(world) }
    kept.set(world, entry)
    return entry.data
  }
}
