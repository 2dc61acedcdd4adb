import type { Database as SqlDatabase, SqlValue } from 'sql.js'

export type { SqlValue } from 'sql.js'

/** Values stand for the "?" of the SQL text, in their order; they never become part of it. */
type Parameters = readonly SqlValue[]

export interface Database {
  /** Resolves once the change is kept on the phone. Otherwise it rejects, and the next change tries to keep both. */
  execute(sql: string, parameters?: Parameters): Promise<void>
  select<Row extends object>(sql: string, parameters?: Parameters): Promise<Row[]>
  /**
   * Makes all changes of `work` or, when it throws, none. `work` must not wait for anything, so that nothing comes
   * between its statements.
   */
  transaction<T>(work: (statements: Statements) => T): Promise<T>
  close(): Promise<void>
}

interface Statements {
  execute(sql: string, parameters?: Parameters): void
  select<Row extends object>(sql: string, parameters?: Parameters): Row[]
}

const opened = new Map<string, Promise<Database>>()

/** The database of this name, made when there is none. Every caller works on the same one. */
export function openDatabase(name: string): Promise<Database> {
  const database = opened.get(name) ?? load(name)
  opened.set(name, database)
  database.catch(() => opened.delete(name))
  return database
}

async function load(name: string): Promise<Database> {
  const [{ default: startSqlite }, { default: wasmUrl }, saved] = await Promise.all([
    import('sql.js'),
    import('sql.js/dist/sql-wasm.wasm?url'),
    loadFile(name),
  ])
  const { Database: SqliteDatabase } = await startSqlite({ locateFile: () => wasmUrl })
  const sqlite = new SqliteDatabase(saved)
  sqlite.run('PRAGMA secure_delete = ON') // else deleted rows stay readable in the file, after a logout, too
  const statements = statementsOf(sqlite)
  const saveTogether = oneAtATime(() => saveFile(name, sqlite.export()))
  let lastSave = Promise.resolve()
  const save = () => (lastSave = saveTogether())

  return {
    async execute(sql, parameters) {
      statements.execute(sql, parameters)
      await save()
    },
    async select<Row extends object>(sql: string, parameters?: Parameters) {
      return statements.select<Row>(sql, parameters)
    },
    async transaction(work) {
      sqlite.run('BEGIN')
      let result
      try {
        result = work(statements)
        if (result instanceof Promise) throw new Error('A transaction cannot wait')
        sqlite.run('COMMIT')
      } catch (error) {
        sqlite.run('ROLLBACK')
        throw error
      }
      await save()
      return result
    },
    close: () => lastSave, // it stays in memory for the next screen that opens it
  }
}

function statementsOf(sqlite: SqlDatabase): Statements {
  return {
    execute(sql, parameters) {
      sqlite.run(sql, parameters && [...parameters])
    },
    select<Row extends object>(sql: string, parameters: Parameters = []) {
      const statement = sqlite.prepare(sql, [...parameters])
      try {
        const rows: Row[] = []
        while (statement.step()) rows.push(statement.getAsObject() as Row)
        return rows
      } finally {
        statement.free()
      }
    },
  }
}

/** Calls that come while the work runs share its next run. */
function oneAtATime(work: () => Promise<void>): () => Promise<void> {
  let running = Promise.resolve()
  let next: Promise<void> | undefined
  return () =>
    (next ??= running
      .catch(() => {})
      .then(() => {
        next = undefined
        return (running = work())
      }))
}

/** SQLite's files lie in the web view's IndexedDB, each whole under its name. */
async function loadFile(name: string): Promise<Uint8Array | undefined> {
  const files = await openFiles()
  try {
    return await answerOf<Uint8Array | undefined>(files.transaction('files').objectStore('files').get(name))
  } finally {
    files.close()
  }
}

async function saveFile(name: string, content: Uint8Array): Promise<void> {
  const files = await openFiles()
  try {
    await new Promise<void>((resolve, reject) => {
      const saving = files.transaction('files', 'readwrite', { durability: 'strict' })
      saving.oncomplete = () => resolve()
      saving.onabort = () => reject(saving.error ?? new Error('database:fail not saved'))
      saving.objectStore('files').put(content, name)
    })
  } finally {
    files.close()
  }
}

function openFiles(): Promise<IDBDatabase> {
  const opening = indexedDB.open('databases', 1)
  opening.onupgradeneeded = () => opening.result.createObjectStore('files')
  return answerOf(opening)
}

function answerOf<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error ?? new Error('database:fail'))
  })
}
