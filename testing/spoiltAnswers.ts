/** How the servers answer while `checkScreens` opens the screens. */
export const worlds = {
  well: 'all servers well',
  failing: 'every answer failing',
  gaps: 'fields missing in the answers, and lists missing or replaced by records',
  texts: 'texts for numbers in the answers',
} as const

export type World = keyof typeof worlds

/** What the page keeps for `checkScreens`, as `window.watched`. */
export interface Watched {
  /** Paths of the requests that have no answer yet. */
  waiting: string[]
  /** Uncaught errors, each once. */
  errors: string[]
  sleep(ms: number): Promise<void>
}

/** Runs in the page before the app does, so it can use nothing of this file: spoils the answers and notes errors. */
export function setUpWorld(world: World): void {
  const { setTimeout } = window
  const sleep = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms))
  const watched: Watched = { waiting: [], errors: [], sleep }
  Object.assign(window, { watched })
  // No request can succeed here, so the app need not pause for long between its tries.
  if (world === 'failing')
    window.setTimeout = ((work: TimerHandler, ms = 0, ...given: unknown[]) =>
      setTimeout(work, ms < 1_000 ? ms / 10 : ms, ...given)) as typeof window.setTimeout

  const note = (thrown: unknown): void => {
    const { name, stack, message } = Object(thrown) as Partial<Error>
    const text = String(stack ?? message ?? thrown)
    if (name === 'Cancelled' || text.startsWith('ResizeObserver loop')) return
    const lines = text.split('\n', 6).map((line) => line.trim().replace(/https?:\/\/[^/]+\//, ''))
    if (!watched.errors.includes(lines.join('\n      '))) watched.errors.push(lines.join('\n      '))
  }
  addEventListener('error', ({ error, message }) => note(error ?? message))
  addEventListener('unhandledrejection', ({ reason }) => note(reason))

  /** A number from 0 to 3 that decides how a place is spoilt. It is the same in every run. */
  const lot = (place: string): number => {
    let hash = 7
    for (const letter of place) hash = (hash * 31 + letter.charCodeAt(0)) % 1_000_003
    return hash % 4
  }
  type Spoil = (value: unknown, place: string) => unknown
  const inFields = (record: object, place: string, spoil: Spoil): object =>
    Object.fromEntries(Object.entries(record).map(([key, value]) => [key, spoil(value, `${place}/${key}`)]))
  /** Spoils every other row. Those between them stay whole, and the screen has to show them all the same. */
  const inRows = (list: unknown[], place: string, spoil: Spoil): unknown[] =>
    list.map((row, index) =>
      index % 2 && row && typeof row === 'object' ? inFields(row, `${place}/${index % 8}`, spoil) : row,
    )

  const spoils: Partial<Record<World, Spoil>> = {
    gaps(value, place) {
      if (Array.isArray(value)) {
        const odd = [() => null, () => ({ 0: value[0] })][lot(place)]
        return odd ? odd() : inRows(value, place, spoils.gaps!)
      }
      if (lot(place) === 1) return undefined
      return value && typeof value === 'object' ? inFields(value, place, spoils.gaps!) : value
    },
    texts(value, place) {
      if (Array.isArray(value)) return inRows(value, place, spoils.texts!)
      if (typeof value === 'number') return lot(place) === 0 ? '未知' : String(value)
      return value && typeof value === 'object' ? inFields(value, place, spoils.texts!) : value
    },
  }

  const send = window.fetch.bind(window)
  const answer = async (path: string, ...request: Parameters<typeof fetch>): Promise<Response> => {
    if (world === 'failing') {
      if (lot(path) === 0) throw new TypeError('Failed to fetch')
      return new Response('<h1>Bad Gateway</h1>', { status: 502 })
    }
    const response = await send(...request)
    const spoil = spoils[world]
    if (!spoil || !response.headers.get('content-type')?.includes('json')) return response
    // The fields around the data stay as they are, since they say whether the call has succeeded.
    const spoilHeld: Spoil = (held, place) => (held && typeof held === 'object' ? (spoil(held, place) ?? null) : held)
    const body = inFields((await response.json()) as object, path, spoilHeld)
    return Response.json(body, { status: response.status })
  }
  window.fetch = async (...request) => {
    const [input] = request
    const path = new URL(input instanceof Request ? input.url : input, location.href).pathname
    if (!path.startsWith('/local/') || path.startsWith('/local/control')) return send(...request)
    if (path.startsWith('/local/chathub')) return answer(path, ...request) // asked again and again, on every screen
    watched.waiting.push(path)
    try {
      return await answer(path, ...request)
    } finally {
      watched.waiting.splice(watched.waiting.indexOf(path), 1)
    }
  }
}
