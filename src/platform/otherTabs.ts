import type { Off } from './events'

/** Listens for changes by another tab of the browser in the storage that both share. A phone has only one tab. */
export function onOtherTabWrite(listener: () => void): Off {
  addEventListener('storage', listener)
  return () => removeEventListener('storage', listener)
}
