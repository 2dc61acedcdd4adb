export type Section = Record<string, unknown>

export function isSection(value: unknown): value is Section {
  if (typeof value !== 'object' || value === null) return false
  const prototype = Object.getPrototypeOf(value) as unknown
  return prototype === Object.prototype || prototype === null
}

/**
 * Whether two records say the same. A field that is undefined is none, and a number the same as its text; what is no plain data
 * is the same as itself alone.
 */
export function isSame(one: unknown, other: unknown): boolean {
  if (Object.is(one, other)) return true
  if (typeof one === 'number' && typeof other === 'string') return !!other.trim() && Number(other) === one
  if (typeof one === 'string' && typeof other === 'number') return isSame(other, one)
  if (Array.isArray(one) && Array.isArray(other))
    return one.length === other.length && one.every((value, index) => isSame(value, other[index]))
  if (!isSection(one) || !isSection(other)) return false
  return Object.keys({ ...one, ...other }).every((name) => isSame(one[name], other[name]))
}

/** A record of its own, which no form observes. */
export function copyOf<Value>(value: Value): Value {
  if (Array.isArray(value)) return value.map(copyOf) as Value
  if (!isSection(value)) return value
  return Object.fromEntries(Object.entries(value).map(([name, field]) => [name, copyOf(field)])) as Value
}
