import { getItem, setUserItem } from '@/common/storage'

/** Reads what `setStorage` has stored; null if there is nothing or it cannot be read. */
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
