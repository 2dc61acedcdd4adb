/*
 * Runs the real SQLite code against an IndexedDB in memory. Most tests change a database and then
 * read it through a newly loaded module, so that they see what was saved and not what is merely in
 * memory. `freshDatabase` has to come first in a test, since `afterRestart` opens the name that it
 * chose last.
 */
import 'fake-indexeddb/auto'
import { fileURLToPath } from 'node:url'
import { describe, expect, it, vi } from 'vitest'

// The bundler's `?url` import gives an address; in Node the loader needs a path on disk.
vi.mock('sql.js/dist/sql-wasm.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('sql.js/dist/sql-wasm.wasm')),
}))

/** As after the app's next start: nothing is left in memory. */
async function openAnew(name: string) {
  // Drops the module's map of opened databases, so the next opening has to load the saved file.
  vi.resetModules()
  return (await import('./database')).openDatabase(name)
}

interface Bolus {
  number: number
  mode: string
  dosage: string
}
const insert = 'INSERT INTO bolus (number, mode, dosage) VALUES (?, ?, ?)'
const all = 'SELECT number, mode, dosage FROM bolus ORDER BY number'

/**
 * Counts up, so every test works on a database of its own: "1", "2" and so on.
 */
let name = 0
const freshDatabase = async () => {
  const database = await openAnew(String(++name))
  await database.execute(
    'CREATE TABLE bolus (id INTEGER PRIMARY KEY AUTOINCREMENT, number NUMERIC, mode TEXT, dosage TEXT)',
  )
  return database
}
const afterRestart = async () => (await openAnew(String(name))).select<Bolus>(all)

it('has kept a change, with its types, when execute resolves', async () => {
  const database = await freshDatabase()
  await database.execute(insert, [7, '01', '2.50'])
  expect(await afterRestart()).toEqual([{ number: 7, mode: '01', dosage: '2.50' }])
})

it('leaves nothing of deleted rows in its file', async () => {
  const keep = vi.spyOn(IDBObjectStore.prototype, 'put')
  // The first argument of the last `put` is the whole file. Latin-1 turns each byte into one
  // character, so stored text can be searched for.
  const file = () => Buffer.from(keep.mock.lastCall?.[0] as Uint8Array).toString('latin1')
  const database = await freshDatabase()
  for (let number = 0; number < 3; number++) await database.execute(insert, [number, '', 'eight units'])
  expect(file()).toContain('eight units')
  await database.execute('DELETE FROM bolus')
  expect(file()).not.toContain('eight units')
})

it('takes values as values', async () => {
  const database = await freshDatabase()
  const text = "x'); DROP TABLE bolus; --"
  await database.execute(insert, [1, text, null])
  expect(await database.select('SELECT number, mode FROM bolus WHERE mode = ?', [text])).toEqual([
    { number: 1, mode: text },
  ])
})

it('keeps changes that come together, also those made while an earlier one is being saved', async () => {
  const database = await freshDatabase()
  // `execute` runs its statement before it first waits, so all three rows are in the database when
  // the shared save exports it. The fourth row needs another save.
  const writes = [1, 2, 3].map((number) => database.execute(insert, [number, '', '']))
  await writes[0]
  await database.execute(insert, [4, '', ''])
  expect((await afterRestart()).map(({ number }) => number)).toEqual([1, 2, 3, 4])
})

describe('transaction', () => {
  it('replaces all rows at once and gives the result of its work', async () => {
    const database = await freshDatabase()
    await database.execute(insert, [1, 'old', ''])
    const count = await database.transaction(({ execute, select }) => {
      execute('DELETE FROM bolus')
      for (const number of [5, 6]) execute(insert, [number, 'new', ''])
      return select(all).length
    })
    expect(count).toBe(2)
    expect((await afterRestart()).map(({ mode }) => mode)).toEqual(['new', 'new'])
  })

  it.each([
    [
      'fails',
      () => {
        throw new Error('no such reading')
      },
      'no such reading',
    ],
    ['wants to wait', async () => {}, 'cannot wait'],
  ])('changes nothing when its work %s', async (_, end, message) => {
    const database = await freshDatabase()
    await database.execute(insert, [1, 'old', ''])
    await expect(
      database.transaction(({ execute }) => {
        execute('DELETE FROM bolus')
        return end()
      }),
    ).rejects.toThrow(message)
    // This save writes the whole database again, so a deletion that was not rolled back would show
    // up here.
    await database.execute(insert, [2, 'later', ''])
    expect((await afterRestart()).map(({ mode }) => mode)).toEqual(['old', 'later'])
  })
})

it('says so when a change cannot be saved, and saves it with the next one', async () => {
  const database = await freshDatabase()
  // Only the first `put` fails. Its row stays in memory, and the next export therefore holds rows
  // 1 and 2.
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementationOnce(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  await expect(database.execute(insert, [1, '', ''])).rejects.toThrow('full')
  await database.execute(insert, [2, '', ''])
  expect((await afterRestart()).map(({ number }) => number)).toEqual([1, 2])
})

it('stays open for one screen when another closes it', async () => {
  const database = await freshDatabase()
  // No reset here: the same module gives the same database to both callers.
  const { openDatabase } = await import('./database')
  const other = await openDatabase(String(name))
  await other.close()
  await database.execute(insert, [1, '', ''])
  expect(await other.select(all)).toHaveLength(1)
})
