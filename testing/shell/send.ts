import type { IncomingMessage } from 'node:http'

export interface Answer {
  status: number
  headers: Record<string, string>
  body: string | Buffer
}

/** Sends from this process, as a phone's native side does: a browser's rules for pages do not count. */
export async function send(url: string, request: RequestInit): Promise<Answer> {
  const response = await fetch(url, request)
  const body = Buffer.from(await response.arrayBuffer())
  return { status: response.status, headers: withoutConnection(response.headers), body }
}

export const headersOf = ({ headers }: IncomingMessage): Record<string, string> =>
  withoutConnection(Object.entries(headers as Record<string, string>))

/** Headers that belong to one connection. Each side writes its own. */
const ofConnection = /^(host|connection|accept-encoding|content-length|content-encoding|transfer-encoding)$/

const withoutConnection = (headers: Iterable<[string, string]>) =>
  Object.fromEntries([...headers].filter(([name]) => !ofConnection.test(name)))
