/*
 * Gives tests a way to see the sample accounts and scenarios and to set the servers up. One POST
 * may carry a scenario, faults and a sign-in, which are carried out in that order.
 */
import type { Fault } from '../faults'
import type { LocalServers } from '../localServers'
import { scenarios } from '../scenarios'
import { sampleAccounts, sampleCode, samplePassword, spareMeterNumbers } from '../world/sampleAccounts'

interface Orders {
  /** JSON has no Infinity: `"times": null` means every time. */
  faults?: (Omit<Fault, 'times'> & { path: string; times?: number | null })[]
  /**
   * A key of scenarios, as listed by the GET below.
   */
  scenario?: string
  /** Answers this account's token. */
  signIn?: string
}

/** Lets a browser test or a developer steer the servers; no order is ever met by a fault. */
export function control(servers: LocalServers) {
  // The routes are set on app itself, not on one of the APIs that the other subjects use.
  const { app, world, faults, issueToken } = servers

  app.get('/local/control', (context) =>
    context.json({
      accounts: sampleAccounts,
      code: sampleCode,
      password: samplePassword,
      meters: spareMeterNumbers,
      scenarios: Object.keys(scenarios),
    }),
  )

  app.post('/local/control', (context) => {
    const orders = context.env.payload as Orders
    // The scenario runs first. An unknown name ends the request with 400 before any fault is
    // queued.
    if (orders.scenario !== undefined) {
      if (!hasKey(scenarios, orders.scenario)) return context.json({ msg: `No scenario "${orders.scenario}"` }, 400)
      scenarios[orders.scenario](servers)
    }
    for (const { path, times, ...fault } of orders.faults ?? []) {
      // Only null turns into Infinity; a missing times is passed on as undefined.
      faults.next(path, { ...fault, times: times === null ? Infinity : times })
    }
    if (orders.signIn === undefined) return context.json({})
    // By now the scenario and the faults have taken effect, and a 400 for an unknown account does
    // not undo them.
    if (!hasKey(sampleAccounts, orders.signIn)) return context.json({ msg: `No account "${orders.signIn}"` }, 400)
    return context.json({ token: issueToken(world.users.sample(orders.signIn)) })
  })
}

/**
 * Looks only at the table's own keys, so a name such as "toString" is not found. The type guard
 * lets the callers index the table with the text.
 */
function hasKey<Table extends object>(table: Table, key: string): key is Extract<keyof Table, string> {
  return Object.hasOwn(table, key)
}
