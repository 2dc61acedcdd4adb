import type { TokenClaims } from './tokens'

/** One request that reached the local servers, as tests read it. */
export interface Call {
  /** The family or service that was called: `main`, `shop`, `update` … */
  family: string
  method: string
  /** The path below the family's address, as an endpoint table writes it. */
  path: string
  /** The parameters in the address. */
  query: Readonly<Record<string, string>>
  /** The JSON body, the query texts of a GET, or the form of an upload. */
  payload: unknown
  headers: Headers
  /** What the token says, if these servers signed it. */
  claims?: TokenClaims
  /** The HTTP status of the answer; absent before there is one, and if the connection failed. */
  status?: number
}

/** Names an endpoint: the app's own object, or its path. */
export type EndpointOrPath = string | { readonly path: string }

export const pathOf = (endpoint: EndpointOrPath): string => (typeof endpoint === 'string' ? endpoint : endpoint.path)

export function queryOf({ url }: Request): Readonly<Record<string, string>> {
  return Object.fromEntries(new URL(url).searchParams)
}

/** What was sent; a body that is no JSON stays text. */
export async function readPayload(request: Request): Promise<unknown> {
  if (request.method === 'GET') return queryOf(request)
  if (request.headers.get('Content-Type')?.startsWith('multipart/form-data')) return await request.formData()
  const text = await request.text()
  try {
    return JSON.parse(text || '{}')
  } catch {
    return text
  }
}
