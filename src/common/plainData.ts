export type Section = Record<string, unknown>

export function isSection(value: unknown): value is Section {
  if (typeof value !== 'object' || value === null) return false
  const prototype = Object.getPrototypeOf(value) as unknown
  return prototype === Object.prototype || prototype === null
}

/**
 * Whether two values have the same content. A field that is undefined counts as missing, and a number is the same as its
 * text. Any object that is no plain record, such as a date, is the same only as itself.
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

/** A deep copy, without the form's reactive proxies. */
export function copyOf<Value>(value: Value): Value {
  if (Array.isArray(value)) return value.map(copyOf) as Value
  if (!isSection(value)) return value
  return Object.fromEntries(Object.entries(value).map(([name, field]) => [name, copyOf(field)])) as Value
}
