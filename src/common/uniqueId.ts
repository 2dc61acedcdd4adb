import { getItem, setItem } from './storage'

const key = 'installationId'

/** Names this installation to the servers, which so know what it has agreed to. It says nothing of the user or the phone. */
export function getUniqueGuid(): string {
  const known = getItem(key)
  if (typeof known === 'string' && known) return known
  const id = [...crypto.getRandomValues(new Uint8Array(16))].map((byte) => byte.toString(16).padStart(2, '0')).join('')
  setItem(key, id)
  return id
}
