import { createHash } from 'node:crypto'

/** In lower-case hexadecimal digits. */
export function md5(text: string): string {
  return createHash('md5').update(text).digest('hex')
}
