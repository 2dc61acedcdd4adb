import type { Fault } from '../core/faults'
import type { LocalServers } from '../core/localServers'
import { contributions } from '../core/subjects'
import { type SampleAccountName, sampleCode, samplePassword, spareMeterNumbers } from '../world/sampleAccounts'

interface Orders {
  /** JSON has no Infinity: `"times": null` means every time. */
  faults?: (Omit<Fault, 'times'> & { path: string; times?: number | null })[]
  scenario?: string
  /** The account whose token is answered. */
  signIn?: string
}

type Scenario = (servers: LocalServers) => void

/** States to show on request: all that the subjects export in their `scenarios.ts`. */
const scenarios = new Map(
  (await contributions(import.meta.glob<Record<string, Scenario>>('../*/scenarios.ts'))).flatMap(([, module]) =>
    Object.entries(module),
  ),
)

/** Lets a browser test or a developer steer the servers. Faults never hit these calls. */
export default function control(servers: LocalServers) {
  const { app, world, faults, issueToken } = servers
  const { samples } = world.users

  app.get('/local/control', (context) =>
    context.json({
      accounts: Object.fromEntries(
        [...samples].map(([name, { user, about }]) => [name, { login: user.phone || user.accountName, about }]),
      ),
      code: sampleCode,
      password: samplePassword,
      meters: spareMeterNumbers,
      scenarios: [...scenarios.keys()],
    }),
  )

  app.post('/local/control', (context) => {
    const orders = context.env.payload as Orders
    if (orders.scenario !== undefined) {
      const scenario = scenarios.get(orders.scenario)
      if (!scenario) return context.json({ msg: `No scenario "${orders.scenario}"` }, 400)
      scenario(servers)
    }
    for (const { path, times, ...fault } of orders.faults ?? []) {
      faults.next(path, { ...fault, times: times === null ? Infinity : times })
    }
    if (orders.signIn === undefined) return context.json({})
    const account = samples.get(orders.signIn as SampleAccountName)
    if (!account) return context.json({ msg: `No account "${orders.signIn}"` }, 400)
    return context.json({ token: issueToken(account.user) })
  })
}
