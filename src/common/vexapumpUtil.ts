import { openDatabase } from '@/platform/database'
import { setItem } from './storage'

/** The bound pump, its state and the hourly rates of its two modes. */
const pumpKeys = ['VEXAPUMP_SELECTED_DEVICE_INFO', 'VEXAPUMP_INFO', 'VEXAPUMP_MODE_DATA_ONE', 'VEXAPUMP_MODE_DATA_TWO']
const histories = ['day_total_record', 'big_dosage_record', 'base_rate_record', 'warning_record']

/** Forgets all that the phone keeps of the patient's insulin pump. The histories' tables stay, empty. */
export async function clearCacheData(): Promise<void> {
  for (const key of pumpKeys) setItem(key, undefined)
  const database = await openDatabase('vexapumpData')
  try {
    await database.transaction(({ execute, select }) => {
      const tables = select<{ name: string }>("SELECT name FROM sqlite_master WHERE type = 'table'")
      for (const { name } of tables) if (histories.includes(name)) execute(`DELETE FROM ${name}`)
    })
  } finally {
    await database.close()
  }
}
