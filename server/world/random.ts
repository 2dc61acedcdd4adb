export interface Random {
  /** From 0 up to, not including, 1. */
  fraction(): number
  /** A whole number, both ends included. */
  whole(from: number, to: number): number
  /** A number with so many decimals, both ends included. */
  decimal(from: number, to: number, digits: number): number
  pick<Item>(items: readonly Item[]): Item
  chance(probability: number): boolean
}

/** Numbers that look random and are the same for the same seed. */
export function createRandom(seed: string): Random {
  let state = hashOf(seed)

  function fraction(): number {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), state | 1)
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61)
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296
  }
  const whole = (from: number, to: number) => from + Math.floor(fraction() * (to - from + 1))

  return {
    fraction,
    whole,
    decimal: (from, to, digits) => whole(Math.round(from * 10 ** digits), Math.round(to * 10 ** digits)) / 10 ** digits,
    chance: (probability) => fraction() < probability,
    pick(items) {
      const item = items[whole(0, items.length - 1)]
      if (item === undefined) throw new Error('Nothing to pick from')
      return item
    },
  }
}

/** A whole number from 0 up that looks random and is the same for the same text. */
export function hashOf(text: string): number {
  let hash = 2166136261
  for (const character of text) hash = Math.imul(hash ^ (character.codePointAt(0) ?? 0), 16777619)
  return hash >>> 0
}
