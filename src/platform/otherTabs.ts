import type { Off } from './events'

/** Another tab of the browser has written to the storage that both share; a phone has but one. */
export function onOtherTabWrite(listener: () => void): Off {
  addEventListener('storage', listener)
  return () => removeEventListener('storage', listener)
}
