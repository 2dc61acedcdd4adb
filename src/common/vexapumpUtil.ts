import { type Database, openDatabase, type SqlValue } from '@/platform/database'
import { getAccount, getItem, setItem } from './storage'

/** The bound pump, its state and the hourly rates of its two modes, each as a JSON text. */
export const pumpKeys = {
  device: 'VEXAPUMP_SELECTED_DEVICE_INFO',
  state: 'VEXAPUMP_INFO',
  modeOne: 'VEXAPUMP_MODE_DATA_ONE',
  modeTwo: 'VEXAPUMP_MODE_DATA_TWO',
} as const

/** The key that says whose histories the tables hold. They are still there when a login has ended without a logout. */
const ownerKey = 'VEXAPUMP_HISTORY_OWNER'
/** The user for whom this browser tab has opened the tables. Another tab may have emptied them since, for the next user. */
let ownerHere: unknown

const record = { totalCount: 'INTEGER', number: 'INTEGER', time: 'TEXT' }
const dayDose = { ...record, dosage: "TEXT DEFAULT '0'" }
/** The columns of each history, besides the row's `id`. */
const tables = {
  day_total_record: dayDose,
  big_dosage_record: { ...dayDose, mode: "TEXT DEFAULT ''", duration: 'INTEGER' },
  base_rate_record: dayDose,
  warning_record: { ...record, state: 'TEXT' },
}
type HistoryTable = keyof typeof tables
const tableNames = Object.keys(tables) as HistoryTable[]

export async function readHistory<Row extends object>(table: HistoryTable): Promise<Row[]> {
  if (!getAccount()) return []
  const database = await openHistories()
  return database.select<Row>(`SELECT * FROM ${table} ORDER BY id`)
}

/** Replaces a whole history by the records that the pump has just sent. If that fails, the earlier ones stay. */
export async function replaceHistory<Row extends object>(table: HistoryTable, rows: readonly Row[]): Promise<void> {
  const database = await openHistories()
  const columns = Object.keys(tables[table])
  const insert = `INSERT INTO ${table} (${columns.join()}) VALUES (${columns.map(() => '?').join()})`
  await database.transaction(({ execute }) => {
    execute(`DELETE FROM ${table}`)
    for (const row of rows) {
      const values = row as Readonly<Record<string, SqlValue>>
      execute(
        insert,
        columns.map((column) => values[column] ?? null),
      )
    }
  })
}

/** Forgets all that the phone keeps of the patient's insulin pump. The histories' tables stay, empty. */
export async function clearCacheData(): Promise<void> {
  for (const key of Object.values(pumpKeys)) setItem(key, undefined)
  await prepareTables(await openDatabase('vexapumpData'), { empty: true })
}

/**
 * Empties the histories if they belong to another user, who has not logged out. A phone without any does not open its
 * database for this.
 */
export async function forgetHistoriesOfAnother(): Promise<void> {
  if (getItem(ownerKey)) await openHistories()
}

async function openHistories(): Promise<Database> {
  const database = await openDatabase('vexapumpData')
  const known = await database.select<{ name: string }>("SELECT name FROM sqlite_master WHERE type = 'table'")
  ownerHere ??= getItem(ownerKey)
  const isOwn = ownerHere === getAccount()
  const isComplete = tableNames.every((table) => known.some(({ name }) => name === table))
  if (!isOwn || !isComplete) await prepareTables(database, { empty: !isOwn })
  return database
}

async function prepareTables(database: Database, { empty }: { empty: boolean }): Promise<void> {
  const owner = getAccount()
  await database.transaction(({ execute }) => {
    for (const table of tableNames) {
      const columns = Object.entries(tables[table]).map(([name, type]) => `${name} ${type}`)
      execute(`CREATE TABLE IF NOT EXISTS ${table} (id INTEGER PRIMARY KEY AUTOINCREMENT, ${columns.join()})`)
      if (empty) execute(`DELETE FROM ${table}`)
    }
  })
  ownerHere = owner
  setItem(ownerKey, owner)
}
