import type { PageQueries } from '@/platform/navigation'
import type { LocalServers } from '../core/localServers'
import { contributions } from '../core/subjects'
import type { SampleAccountName } from '../world/sampleAccounts'
import type { User } from '../world/users'
import type { World } from '../world/world'

/**
 * With what the screens of a subject are opened, so that they show some of the sample data; undefined where this user has
 * nothing of the kind.
 */
export type SampleQueries = {
  readonly [Route in keyof PageQueries]?: (user: User | undefined, world: World) => PageQueries[Route] | undefined
}

const sampleQueries = (
  await contributions(import.meta.glob<SampleQueries>('../*/queries.ts', { import: 'default' }))
).flatMap(([, queries]) => Object.entries(queries))

/** Gives the sample query of each screen for one account, null where the screen has nothing to show to it. */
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
