import { fileName, readFile, saveTemporaryFile } from './files'
import { nativeShell } from './shell'
import { longestShellPost, postInShell } from './shellPost'
import { writeAddress } from './writeAddress'

/** How long each kind of transfer may take (ms) when its caller sets no time. */
export const networkTimeout = {
  request: 120_000,
  connectSocket: 5_000,
  uploadFile: 60_000,
  downloadFile: 60_000,
} as const

interface Transfer {
  url: string
  header?: Readonly<Record<string, string>>
  /** Milliseconds for the whole exchange, the answer's body included. */
  timeout?: number
  signal?: AbortSignal
}

export interface HttpRequest extends Transfer {
  method?: 'GET' | 'POST'
  /** Query parameters of a GET, the body of a POST (a text is sent as it is, all else as JSON). */
  data?: unknown
}

export interface FileUpload extends Transfer {
  filePath: string
  /** The form field that holds the file. */
  name: string
  formData?: Readonly<Record<string, string | number>>
  onProgress?: (percent: number) => void
}

interface FileDownload extends Transfer {
  /** Only called where the server says how large the file is. */
  onProgress?: (percent: number) => void
}

export interface HttpResponse {
  statusCode: number
  header: Record<string, string>
  /** The body: parsed when it is JSON, else its text. */
  data: unknown
  errMsg?: string
}

/** No answer came. The message names the operation and the reason, never an address, a header or a body. */
export class HttpFailure extends Error {
  override readonly name = 'HttpFailure'

  constructor(readonly errMsg: string) {
    super(errMsg)
  }
}

/** Resolves with any HTTP status, also that of an error. Health data must not come from a cache, so nothing does. */
export function sendHttp({
  url,
  method = 'GET',
  header,
  data,
  timeout = networkTimeout.request,
  signal,
}: HttpRequest): Promise<HttpResponse> {
  const shell = method === 'POST' ? nativeShell() : undefined
  return exchange('request', shell ? longestShellPost : timeout, signal, async (stopped) => {
    const isGet = method === 'GET'
    // Before iOS 17 the shell takes no address in which Chinese letters or spaces stand unescaped.
    const { href } = new URL(isGet ? writeAddress(url, data ?? {}) : url, location.href)
    const body = isGet ? undefined : toBody(data)
    const isTyped = body === undefined || hasContentType(header)
    const headers = isTyped ? header : { ...header, 'content-type': 'application/json;charset=utf-8' }
    if (shell) {
      const answer = await postInShell(shell, { url: href, headers, data: body }, timeout)
      return toResponse('request', answer.status, Object.entries(answer.headers), answer.data)
    }
    const response = await fetch(href, { method, headers, body, signal: stopped, cache: 'no-store' })
    return toResponse('request', response.status, [...response.headers], await response.text())
  })
}

export async function uploadFile({
  url,
  filePath,
  name,
  header = {},
  formData = {},
  timeout = networkTimeout.uploadFile,
  signal,
  onProgress,
}: FileUpload): Promise<HttpResponse> {
  const form = new FormData()
  for (const [key, value] of Object.entries(formData)) form.append(key, String(value))
  const file = await readFile(filePath)
  form.append(name, new File([file], nameToSend(filePath), { type: file.type }))

  return exchange(
    'uploadFile',
    timeout,
    signal,
    (stopped) =>
      new Promise((resolve, reject) => {
        const xhr = new XMLHttpRequest() // fetch does not tell how much has been sent
        xhr.open('POST', url)
        for (const [key, value] of Object.entries(header)) {
          if (key.toLowerCase() !== 'content-type') xhr.setRequestHeader(key, value) // the browser adds the form's own
        }
        xhr.upload.onprogress = ({ loaded, total }) => onProgress?.(total ? Math.floor((loaded / total) * 100) : 0)
        xhr.onload = () =>
          resolve(toResponse('uploadFile', xhr.status, headerPairs(xhr.getAllResponseHeaders()), xhr.responseText))
        xhr.onerror = reject
        stopped.addEventListener('abort', () => xhr.abort())
        xhr.send(form)
      }),
  )
}

/** Android's shell sends only half of each Chinese letter. For "上" that is a line feed, which breaks the form. */
const nameToSend = (filePath: string): string =>
  nativeShell() ? fileName(filePath).replace(/[^ -~]/g, '_') : fileName(filePath)

/** Saves what the address answers as a temporary file; the path is empty when the status is not a success. */
export async function downloadFile({
  url,
  header,
  timeout = networkTimeout.downloadFile,
  signal,
  onProgress,
}: FileDownload): Promise<{ statusCode: number; tempFilePath: string }> {
  const { status, content } = await exchange('downloadFile', timeout, signal, async (stopped) => {
    const response = await fetch(url, { headers: header, signal: stopped, cache: 'no-store' })
    return { status: response.status, content: response.ok ? await readBody(response, onProgress) : undefined }
  })
  if (!content) return { statusCode: status, tempFilePath: '' }
  const name = url.split(/[?#]/)[0]?.split('/').at(-1)
  return { statusCode: status, tempFilePath: await saveTemporaryFile(content, name || undefined) }
}

function readBody(response: Response, onProgress?: (percent: number) => void): Promise<Blob> {
  const size = Number(response.headers.get('content-length'))
  if (!onProgress || !size || !response.body) return response.blob()
  let loaded = 0
  const counter = new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
    transform(piece, controller) {
      loaded += piece.length
      onProgress(Math.min(100, Math.floor((loaded / size) * 100))) // a compressed file is larger once it is unpacked
      controller.enqueue(piece)
    },
  })
  return new Response(response.body.pipeThrough(counter), { headers: response.headers }).blob()
}

/** Ends as the work does, or with an `HttpFailure` when the time is up or the caller aborts. */
export async function withinTime<T>(
  operation: string,
  timeout: number,
  callers: AbortSignal | undefined,
  work: (stopped: AbortSignal) => Promise<T>,
): Promise<T> {
  if (callers?.aborted) throw new HttpFailure(`${operation}:fail abort`)
  const controller = new AbortController()
  const stop = (reason: string) => controller.abort(new HttpFailure(`${operation}:fail ${reason}`))
  const abort = () => stop('abort')
  const timer = setTimeout(stop, timeout, 'timeout')
  callers?.addEventListener('abort', abort)
  // A native shell's own fetch may not listen to the signal, so the call does not wait for it.
  const stopped = new Promise<never>((_, reject) => {
    controller.signal.addEventListener('abort', () => reject(controller.signal.reason as HttpFailure))
  })
  try {
    return await Promise.race([stopped, work(controller.signal)])
  } finally {
    clearTimeout(timer)
    callers?.removeEventListener('abort', abort)
  }
}

/** Like `withinTime`, but a broken connection rejects with an `HttpFailure`, too. */
const exchange: typeof withinTime = (operation, timeout, callers, work) =>
  withinTime(operation, timeout, callers, work).catch((error: unknown) => {
    throw error instanceof HttpFailure ? error : new HttpFailure(`${operation}:fail network error`)
  })

function toResponse(operation: string, statusCode: number, header: [string, string][], body: unknown): HttpResponse {
  const isSuccess = statusCode >= 200 && statusCode < 300
  return {
    statusCode,
    header: Object.fromEntries(header),
    data: typeof body === 'string' ? parse(body) : body,
    errMsg: isSuccess ? `${operation}:ok` : `${operation}:fail status ${statusCode}`,
  }
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

function toBody(data: unknown): string | undefined {
  return typeof data === 'string' ? data : JSON.stringify(data)
}

function hasContentType(header: Readonly<Record<string, string>> = {}): boolean {
  return Object.keys(header).some((key) => key.toLowerCase() === 'content-type')
}

function headerPairs(lines: string): [string, string][] {
  return lines
    .trim()
    .split(/\r?\n/)
    .flatMap((line): [string, string][] => {
      const colon = line.indexOf(':')
      return colon > 0 ? [[line.slice(0, colon).toLowerCase(), line.slice(colon + 1).trim()]] : []
    })
}
