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

/** How long a request looks for its server: `HttpRequestHandler.java`, `HttpRequestHandler.swift`. */
const limits = {
  /** Each of a host's addresses has the time to connect, and there are mostly two. */
  android: ({ connectTimeout = 0 }: Post) => 2 * connectTimeout,
  ios: ({ connectTimeout, readTimeout }: Post) => connectTimeout ?? readTimeout ?? 600_000,
}

export async function post(system: System, request: Post, line: Line) {
  await line.reach(limits[system](request))
  const { url, method, headers, data } = request
  const body = typeof data === 'object' ? writeForm(headers, data) : data
  const answer = await send(url, { method, headers, body })
  const text = String(answer.body)
  const isJson = answer.headers['content-type']?.includes('application/json')
  return { url, status: answer.status, headers: answer.headers, data: isJson ? JSON.parse(text) : text }
}

/** `writeFormDataRequestBody` in Java, `getRequestDataFromFormData` in Swift. */
function writeForm(headers: Record<string, string>, entries: readonly FormEntry[]): Buffer<ArrayBuffer> {
  const boundary = headers['Content-Type']?.split('boundary=')[1]
  const parts = entries.flatMap(({ type, key, value, fileName, contentType }) => {
    const start = `--${boundary}\r\nContent-Disposition: form-data; name="${key}"`
    if (type === 'string') return [`${start}\r\n\r\n`, value, '\r\n']
    const ofFile = `; filename="${fileName}"\r\nContent-Type: ${contentType}\r\nContent-Transfer-Encoding: binary`
    return [`${start}${ofFile}\r\n\r\n`, Buffer.from(value, 'base64'), '\r\n']
  })
  return Buffer.concat([...parts, `--${boundary}--\r\n`].map((part) => Buffer.from(part as string)))
}
