import type { IncomingMessage } from 'node:http'

export interface Answer {
  status: number
  headers: Record<string, string>
  body: string | Buffer
}

/** Sends from this process, as a phone's native side does: a browser's rules for pages do not count. */
export async function send(url: string, request: RequestInit): Promise<Answer> {
  const { status, headers, ...answer } = await fetch(url, request).then(async (response) => ({
    status: response.status,
    headers: response.headers,
    body: Buffer.from(await response.arrayBuffer()),
  }))
  return { ...answer, status, headers: withoutConnection(headers) }
}

export const headersOf = ({ headers }: IncomingMessage): Record<string, string> =>
  withoutConnection(Object.entries(headers as Record<string, string>))

const ofConnection = /^(host|connection|accept-encoding|content-length|content-encoding|transfer-encoding)$/

const withoutConnection = (headers: Iterable<[string, string]>) =>
  Object.fromEntries([...headers].filter(([name]) => !ofConnection.test(name)))
