import { getItem, setUserItem } from '@/common/storage'

/** Reads back what `setStorage` has kept; null when there is nothing, or nothing that can be read. */
export function getStorage<Value>(key: string): Value | null {
  const text = String(getItem(key))
  try {
    return text ? (JSON.parse(text) as Value) : null
  } catch {
    return null
  }
}

export function setStorage(key: string, value: unknown): void {
  setUserItem(key, JSON.stringify(value))
}
