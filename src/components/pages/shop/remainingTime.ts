import { getServerTimeStamp } from '@/common/dateFormat'

export const wholeSeconds = (ms: number): number => Math.floor(ms / 1000) * 1000

/** The time until `end`, which a server has written, in whole seconds. 0 or less once it has passed. */
export const remainingMs = (end: string): number => wholeSeconds(getServerTimeStamp(end)) - wholeSeconds(Date.now())

/** "47:59:59.09": hours are not turned into days, and the last two digits are tenths of a second. */
export function remainingText(ms: number): string {
  const seconds = Math.floor(ms / 1000)
  const [hours, minutes, rest, tenths] = [
    Math.floor(seconds / 3600),
    Math.floor(seconds / 60) % 60,
    seconds % 60,
    Math.floor((ms % 1000) / 100),
  ].map((part) => String(part).padStart(2, '0'))
  return `${hours}:${minutes}:${rest}.${tenths}`
}
