import type { Line } from './line'
import { send } from './send'

/** What the page asks of the plug-in `CapacitorHttp`. */
export interface Post {
  url: string
  method: string
  headers: Record<string, string>
  data?: string | readonly FormEntry[]
  connectTimeout?: number
  readTimeout?: number
}

interface FormEntry {
  type: 'string' | 'base64File'
  key: string
  value: string
  fileName: string
  contentType: string
}

export type System = 'android' | 'ios'

/** How long a request tries to connect (ms): `HttpRequestHandler.java`, `HttpRequestHandler.swift`. */
const limits = {
  /** The time-out counts for each address of a host, and most hosts have two. */
  android: ({ connectTimeout = 0 }: Post) => 2 * connectTimeout,
  ios: ({ connectTimeout, readTimeout }: Post) => connectTimeout ?? readTimeout ?? 600_000,
}

export async function post(system: System, request: Post, line: Line) {
  await line.reach(limits[system](request))
  const { url, method, headers } = request
  const { status, ...answer } = await send(url, { method, headers, body: bodyOf(system, request) })
  const text = String(answer.body)
  const isJson = answer.headers['content-type']?.includes('application/json')
  return { url, status, headers: answer.headers, data: isJson ? readJson(system, text) : text }
}

/** `setRequestBody` in Java and Swift: without a type nothing is sent. */
function bodyOf(system: System, { headers, data }: Post): BodyInit | undefined {
  const type = new Headers(headers).get('content-type')
  if (!type) return undefined
  return typeof data === 'object' ? writeForm(system, type.split('boundary=')[1], data) : data
}

/** `writeFormDataRequestBody` in Java, `getRequestDataFromFormData` in Swift. */
function writeForm(system: System, boundary = '', entries: readonly FormEntry[]): Buffer<ArrayBuffer> {
  // Java writes only the lower half of each letter, as Latin 1 does.
  const encoding = system === 'android' ? 'latin1' : 'utf8'
  const parts = entries.flatMap(({ type, key, value, fileName, contentType }) => {
    const isFile = type === 'base64File'
    const ofFile = `; filename="${fileName}"\r\nContent-Type: ${contentType}\r\nContent-Transfer-Encoding: binary`
    const head = `--${boundary}\r\nContent-Disposition: form-data; name="${key}"${isFile ? ofFile : ''}\r\n\r\n`
    return [Buffer.from(head, encoding), Buffer.from(value, isFile ? 'base64' : 'utf8'), Buffer.from('\r\n')]
  })
  return Buffer.concat([...parts, Buffer.from(`--${boundary}--\r\n`)])
}

/** `parseJSON` in Java, which takes the quotes off a text and leaves its backslashes; `tryParseJson` in Swift. */
function readJson(system: System, text: string): unknown {
  if (system === 'android' && /^".*"$/.test(text)) return text.slice(1, -1)
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}
