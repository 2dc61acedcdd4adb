import { openExternally } from './runtime'

/** Opens the phone's dialler with the number; the user makes the call. */
export async function callPhone(number: string): Promise<void> {
  const digits = number.replace(/[\s()-]/g, '')
  if (!digits) throw new Error('callPhone:fail no number')
  openExternally(`tel:${encodeURI(digits).replaceAll('#', '%23')}`)
}
