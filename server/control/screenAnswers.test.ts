/*
 * Checks the sample queries of the local servers against the tables by which the screens read
 * their queries. The samples are fetched once for three accounts, and the tests compare them with
 * the tables.
 */
import { existsSync } from 'node:fs'
import { expect, it } from 'vitest'
import { pages } from '@/pages'
import { type QueryFields, readQuery } from '@/platform/query'
import { createLocalServers } from '../core/localServers'

const tables = Object.values(
  import.meta.glob<Record<string, QueryFields>>('/src/pages/**/*ueries.ts', { import: 'queries', eager: true }),
)
/**
 * A route named in two tables leaves one entry here, so the last test compares sizes: tables of 3
 * and 2 routes that share one give 4 instead of 5.
 */
const fieldsOf = new Map(tables.flatMap((table) => Object.entries(table)))

const samplesOf = async (as: string) => {
  const answer = await createLocalServers().app.request(`/local/control/queries?as=${as}`)
  return Object.entries((await answer.json()) as Record<string, string | null>)
}
const samples = (await Promise.all(['guest', 'patient', 'counselor'].map(samplesOf)))
  .flat()
  .filter((sample): sample is [string, string] => sample[1] !== null)

it('opens each screen with nothing but what its table names', () => {
  const unknown = samples.flatMap(([route, sample]) => {
    const query = Object.fromEntries(new URLSearchParams(sample))
    const fields = fieldsOf.get(route) ?? {}
    // An error thrown while reading a sample fails the test as well.
    readQuery(fields, query)
    return Object.keys(query).flatMap((key) => (key in fields ? [] : [`${route}: ${key}`]))
  })
  expect(unknown).toEqual([])
})

it('has a sample for every screen that cannot be opened without a query', () => {
  const needsQuery = ({ path }: { path: string }) => {
    try {
      return !readQuery(fieldsOf.get(path) ?? {}, {})
    } catch {
      // A screen whose query cannot be read when empty needs a sample only if its component
      // exists.
      return existsSync(`src${path}.vue`)
    }
  }
  // A sample for one of the three accounts is enough.
  const routes = new Set(samples.map(([route]) => route))
  expect(pages.routes.filter(needsQuery).flatMap(({ path }) => (routes.has(path) ? [] : [path]))).toEqual([])
})

it('finds each route in one table', () => {
  expect(fieldsOf.size).toBe(tables.reduce((sum, table) => sum + Object.keys(table).length, 0))
})
