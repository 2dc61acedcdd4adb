import type { PageQueries } from '@/platform/navigation'
import type { LocalServers } from '../core/localServers'
import { contributions } from '../core/subjects'
import type { SampleAccountName } from '../world/sampleAccounts'
import type { User } from '../world/users'
import type { World } from '../world/world'

/**
 * For each screen of a subject, a query that opens it with sample data; undefined if this user has no data to show
 * there.
 */
export type SampleQueries = {
  readonly [Route in keyof PageQueries]?: (user: User | undefined, world: World) => PageQueries[Route] | undefined
}

const sampleQueries = (
  await contributions(import.meta.glob<SampleQueries>('../*/queries.ts', { import: 'default' }))
).flatMap(([, queries]) => Object.entries(queries))

/** Gives one account the sample query of each screen; null if the screen has nothing to show to this account. */
export default function screens({ app, world }: LocalServers) {
  app.get('/local/control/queries', (context) => {
    const user = world.users.samples.get(context.req.query('as') as SampleAccountName)?.user
    return context.json(
      Object.fromEntries(sampleQueries.map(([route, sample]) => [route, asText(sample(user, world)) ?? null])),
    )
  })
}

function asText(query: object | undefined): string | undefined {
  if (!query) return undefined
  const texts = Object.entries(query).flatMap(([key, value]: [string, unknown]) =>
    value === undefined || value === null
      ? []
      : [[key, typeof value === 'object' ? JSON.stringify(value) : String(value)]],
  )
  return String(new URLSearchParams(texts)).replaceAll('+', '%20')
}
