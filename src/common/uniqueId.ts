import { getItem, setItem } from './storage'

const key = 'installationId'

/** A random id by which the servers know what this installation has agreed to. It tells nothing about its user. */
export function getUniqueGuid(): string {
  const known = getItem(key)
  if (typeof known === 'string' && known) return known
  const id = [...crypto.getRandomValues(new Uint8Array(16))].map((byte) => byte.toString(16).padStart(2, '0')).join('')
  setItem(key, id)
  return id
}
