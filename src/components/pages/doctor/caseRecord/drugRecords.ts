import type { DrugListItem } from '@/api/drug'
import { getItem, setUserItem } from '@/common/storage'

const recentKey = 'drug_select_info'

/** Ids are made on the phone: random digits, then the time. */
export function genNonDuplicateID(length = 16): string {
  const digits = Math.random()
    .toFixed(length + 1)
    .slice(3)
  return Number(`${digits}${Date.now()}`).toString(36)
}

/** What the counselor has chosen so far, the latest first. */
export function recentDrugs(): DrugListItem[] {
  try {
    const drugs: unknown = JSON.parse(String(getItem(recentKey)))
    return Array.isArray(drugs) ? drugs.filter((drug: DrugListItem | null) => typeof drug?.YPMC === 'string') : []
  } catch {
    return []
  }
}

export function keepRecentDrug(chosen: DrugListItem): void {
  const others = recentDrugs().filter(({ YPMC }) => YPMC !== chosen.YPMC)
  setUserItem(recentKey, JSON.stringify([chosen, ...others]))
}
