import { perWorld } from '../world/collections'

/** What the update centre's checks find. */
export const updateOf = perWorld((): { kind: 'none' | 'silent' | 'prompt' | 'native' } => ({ kind: 'none' }))
