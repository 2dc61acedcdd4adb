import { type EndpointOrPath, pathOf } from './calls'
import type { Envelope } from './family'

/** What goes wrong with an answer. If only `delayMs` is given, the usual answer comes later. */
export interface Fault {
  /** The connection fails before the server has seen the request. */
  offline?: boolean
  /** The server carries the request out, but its answer never arrives. */
  answerLost?: boolean
  /** An HTTP status in place of an answer. */
  status?: number
  /** A text in place of the JSON answer. */
  body?: string
  /** A refusal in the envelope of the family that is called, with its text. */
  code?: number
  tips?: string
  delayMs?: number
  /** How often it happens; once unless given. */
  times?: number
}

/** The spoilt answer, or undefined when the ordinary one may go out. */
export function spoiltAnswer({ status, body, code, tips = '' }: Fault, envelope?: Envelope): Response | undefined {
  if (code !== undefined) return Response.json(envelope?.refusal(code, tips) ?? { code, msg: tips })
  return status === undefined && body === undefined ? undefined : new Response(body, { status: status ?? 200 })
}

export class Faults {
  private waiting: { path: string; fault: Fault; left: number }[] = []

  /**
   * Makes the next request fail: `next(loginEndpoints.SmsLogin, { status: 500, times: 3 })`. In place of an endpoint it
   * takes a path or its first segments; `/` means every request. If several faults fit a request, the one that was ordered
   * first is used up first.
   */
  next(path: EndpointOrPath, fault: Fault) {
    this.waiting.push({ path: pathOf(path).replace(/\/+$/, ''), fault, left: fault.times ?? 1 })
  }

  clear() {
    this.waiting = []
  }

  /** Gives the fault for this request, and counts it as used. */
  take(path: string): Fault | undefined {
    const met = this.waiting.find((entry) => `${path}/`.startsWith(`${entry.path}/`))
    if (met && --met.left <= 0) this.waiting.splice(this.waiting.indexOf(met), 1)
    return met?.fault
  }
}
