import { sendHttp } from '@/platform/http'
import { RequestFailure } from './failure'
import * as toast from './toast'

/**
 * Reads one of the company's static files: {`code` 200, `data`}, or a reason in `msg`, which is shown to the user. The
 * random number keeps caches from answering.
 */
export async function readStaticFile(address: string): Promise<unknown> {
  const { data: file } = await sendHttp({ url: `${address}?v=${Math.random()}` })
  if (typeof file !== 'object' || !file) throw new RequestFailure('unanswered', 'No static file') // a Wi-Fi's login page
  const { code, msg, data } = file as { code?: unknown; msg?: unknown; data?: unknown }
  if (Number(code) === 200) return data
  const text = typeof msg === 'string' ? msg : ''
  if (text) toast.show(text)
  throw new RequestFailure('refused', 'A static file is not valid', { text, isTold: !!text })
}
