import { md5 } from 'js-md5'
import { getCurrentServerDay } from './dateFormat'
import { envConfig } from './envConfig'

interface SignInfo {
  timestamp: string
  /** MD5 over salt, payload and timestamp, in lower-case hexadecimal digits. */
  sign: string
}

/** Signs a request for an SMS code; the payload is the phone number. A server may refuse a time that is not its own. */
export function generateSignInfo(payload: string | number): SignInfo {
  const timestamp = getCurrentServerDay('yyyy-MM-dd hh:mm:ss')
  return { timestamp, sign: md5(`${envConfig.signatureSalt}${payload}${timestamp}`) }
}
