import { noValue } from './numberFormat'

const dayMs = 86_400_000
/** How far the servers' clock is ahead of UTC. */
const serversAheadMs = Number(import.meta.env.SERVERS_AHEAD_MS)

/**
 * A date whose UTC fields hold what a clock shows. Servers' texts name no time zone and are shown as sent. With the phone's
 * own zone, an hour that its clock skips in spring could not be written.
 */
type ClockTime = Date

const dateText =
  /^\s*(\d{4})\/(\d\d?)\/(\d\d?)(?:\s+([01]?\d|2[0-4]):([0-5]?\d)(?::([0-5]?\d)?(?:\.(\d{1,3})\d*)?)?)?\s*$/
/** A text that names its zone. By now every "-" is a "/", also the sign of a zone behind UTC. */
const textWithZone = /^(.+:\d\d:\d\d(?:\.\d+)?)(?:Z|([+/])(\d\d):?(\d\d))\s*$/

/** The form in which date texts are read: 2024/03/05 08:07:09. */
export function replaceTimeStr(text: string): string {
  return withSlashes(text)
    .replace('年', '/')
    .replace('月', '/')
    .replace('日', '')
    .replace('时', ':')
    .replace('分', ':')
    .replace('秒', '')
}

/**
 * Writes a date in a pattern of y, M, d, h (0 to 23), m, s, q (quarter) and S (milliseconds). One letter gives the plain
 * number, two give two digits; only the first run of each letter counts. A text that is no date gives "--".
 */
export function formatDate(date: string | Date, pattern: string): string {
  return write(date instanceof Date ? onClock(date) : read(date), pattern)
}

export function formatTimeStamp(timeMs: number, pattern: string): string {
  return write(onClock(new Date(Math.floor(timeMs / 1000) * 1000)), pattern)
}

export function getCurrentDay(pattern: string): string {
  return formatTimeStamp(Date.now(), pattern)
}

/** `getCurrentDay` by the servers' clock, wherever the phone is. For dates that servers compare with their own. */
export function getCurrentServerDay(pattern: string): string {
  return write(new Date(Date.now() + serversAheadMs), pattern)
}

export function formatToDay(text: string): string {
  return formatDate(text, 'yyyy-MM-dd')
}

/** When something was measured or written: "2024-03-05 08:07". */
export function formatToMinute(text: string): string {
  return formatDate(text, 'yyyy-MM-dd hh:mm')
}

/** "2024-02-28 至 2024-03-05", and a single day by itself. */
export function formatPeriod(start: string | Date, end: string | Date): string {
  const [first, last] = [formatDate(start, 'yyyy-MM-dd'), formatDate(end, 'yyyy-MM-dd')]
  return first === last ? first : `${first} 至 ${last}`
}

/** "今天 08:07", "昨天 08:07", "前天 08:07" or "03-05 08:07". */
export function fnTime(text: string): string {
  const time = read(text)
  const today = onClock()
  const label = ['今天', '昨天', '前天'].find((_, daysAgo) => time >= startOfDay(today, -daysAgo))
  return write(time, label ? `${label} hh:mm` : 'MM-dd hh:mm')
}

/**
 * How long ago a server's time was: "3 天前". A time that lies ahead, because the phone's clock is a little slow, counts as
 * now.
 */
export function getFriendlyDate(text: string): string {
  const time = readSlashed(withSlashes(text)).getTime() - serversAheadMs
  if (Number.isNaN(time)) return noValue
  const seconds = Math.floor(Math.max(0, Date.now() - time) / 1000)
  const units = [
    ['年', 360 * 86_400],
    ['月', 30 * 86_400],
    ['天', 86_400],
    ['小时', 3_600],
    ['分钟', 60],
  ] as const
  const [unit, unitSeconds] = units.find(([, length]) => seconds >= length) ?? ['秒', 1]
  return `${Math.max(1, Math.floor(seconds / unitSeconds))} ${unit}前`
}

/** Seconds since 1970; `getTimeStamp` gives milliseconds. */
export function dateToTimetamp(text: string): number {
  return Math.floor(getTimeStamp(text) / 1000)
}

export function getTimeStamp(text: string): number {
  return instantOf(read(text))
}

/** As `getTimeStamp`, for a text that means the servers' clock, wherever the phone is. */
export function getServerTimeStamp(text: string): number {
  return read(text).getTime() - serversAheadMs
}

/** -1 for a time before now, 1 for one after it, else 0. */
export function compareDate(text: string): number {
  return Math.sign(getTimeStamp(text) - Date.now()) || 0
}

/** Whether now lies in this window; both ends belong to it, and an end that is no date does not limit it. */
export function nowInDateBetwen(start: string, end: string): boolean {
  const now = Date.now()
  return !(now < getTimeStamp(start) || now > getTimeStamp(end))
}

/** Whole days between two dates, whichever comes first. */
export function DateDiff(a: string, b: string): number {
  return Math.floor(Math.abs(read(a).getTime() - read(b).getTime()) / dayMs)
}

/** The week from Monday to Sunday that holds today, or another day. */
export function getThisWeekStartAndEnd(day = getCurrentDay('yyyy-MM-dd')): {
  startWeekDay: string
  endWeekDay: string
} {
  const today = read(day)
  const weekday = today.getUTCDay() || 7
  return {
    startWeekDay: write(startOfDay(today, 1 - weekday), 'yyyy-MM-dd 00:00:00'),
    endWeekDay: write(startOfDay(today, 7 - weekday), 'yyyy-MM-dd 23:59:59'),
  }
}

/** The first of the `days` days that end today: 1 gives today, 7 the day six days ago. */
export function getDayBeforeCurrent(days: number): string {
  return write(startOfDay(onClock(), 1 - days), 'yyyy-MM-dd')
}

/** As `getDayBeforeCurrent`, for the days that end on a given date: 1 gives that date, 2 the day before, 0 the day after. */
export function getDayBeforeDay(text: string, days: number): string {
  return write(startOfDay(read(text), 1 - days), 'yyyy-MM-dd')
}

export function getWeekday(text: string, names = ['周日', '周一', '周二', '周三', '周四', '周五', '周六']): string {
  return names[read(text).getUTCDay()] ?? ''
}

export function isToday(text: string): boolean {
  return formatToDay(text) === getCurrentDay('yyyy-MM-dd')
}

/** Years by the calendar year alone; 0 for anything but a text. */
export function getCountYear(date: unknown): number {
  return date && typeof date === 'string' ? onClock().getUTCFullYear() - read(date).getUTCFullYear() : 0
}

/** Whole years since a birth date; a year is complete on the birthday. */
export function calculateAge(birthDate: string): number {
  const years = onClock().getUTCFullYear() - read(birthDate).getUTCFullYear()
  const isBirthdayAhead = formatDate(birthDate, 'MM-dd') > getCurrentDay('MM-dd')
  return Math.abs(isBirthdayAhead ? years - 1 : years)
}

/** Despite the callers' types, servers may send null for a missing date. */
function withSlashes(text: string | null | undefined): string {
  return (text ?? '').replace('T', ' ').replaceAll('-', '/')
}

function read(text: string): ClockTime {
  return readSlashed(replaceTimeStr(text))
}

/** Reads the text itself, since browsers differ in what `new Date(text)` makes of it. */
function readSlashed(text: string): ClockTime {
  const found = dateText.exec(text)
  if (!found) return readWithZone(text)
  const part = (index: number) => Number(found[index] ?? 0)
  const date = new Date(0)
  date.setUTCFullYear(part(1), part(2) - 1, part(3))
  if (date.getUTCMonth() !== part(2) - 1) return new Date(NaN) // 30 February
  date.setUTCHours(part(4), part(5), part(6), Number((found[7] ?? '').padEnd(3, '0')))
  return date
}

/** Some servers name a zone, mostly their own. Then the time is what their clock shows, as in all other texts. */
function readWithZone(text: string): ClockTime {
  const [, time = '', sign, hours, minutes] = textWithZone.exec(text) ?? []
  if (!time) return new Date(NaN)
  const aheadMs = (Number(hours ?? 0) * 60 + Number(minutes ?? 0)) * (sign === '/' ? -60_000 : 60_000)
  const date = new Date(readSlashed(time).getTime() - aheadMs + serversAheadMs)
  // China had summer time until 1991, and only birthdays are as old as that. Their midnight must not fall on the day before.
  if (date.getUTCFullYear() < 1992 && date.getUTCHours() === 23) date.setUTCHours(24, 0, 0, 0)
  return date
}

const fields: readonly [letters: RegExp, valueOf: (date: ClockTime) => number][] = [
  [/M+/, (date) => date.getUTCMonth() + 1],
  [/d+/, (date) => date.getUTCDate()],
  [/h+/, (date) => date.getUTCHours()],
  [/m+/, (date) => date.getUTCMinutes()],
  [/s+/, (date) => date.getUTCSeconds()],
  [/q+/, (date) => Math.floor(date.getUTCMonth() / 3) + 1],
  [/S+/, (date) => date.getUTCMilliseconds()],
]

function write(date: ClockTime, pattern: string): string {
  if (Number.isNaN(date.getTime())) return noValue
  const withYear = pattern.replace(/y+/i, (letters) => lastDigits(date.getUTCFullYear(), Math.min(letters.length, 4)))
  return fields.reduce(
    (text, [run, valueOf]) =>
      text.replace(run, (letters) => (letters.length === 1 ? String(valueOf(date)) : lastDigits(valueOf(date), 2))),
    withYear,
  )
}

function lastDigits(value: number, count: number): string {
  return String(value).padStart(count, '0').slice(-count)
}

function startOfDay(date: ClockTime, daysLater: number): ClockTime {
  return new Date((Math.floor(date.getTime() / dayMs) + daysLater) * dayMs)
}

/** What the phone's clock shows at a time. */
function onClock(date = new Date()): ClockTime {
  return new Date(date.getTime() - date.getTimezoneOffset() * 60_000)
}

/** The moment at which the phone's clock shows this time, in milliseconds since 1970. */
function instantOf(time: ClockTime): number {
  const date = new Date(0)
  date.setFullYear(time.getUTCFullYear(), time.getUTCMonth(), time.getUTCDate())
  return date.setHours(time.getUTCHours(), time.getUTCMinutes(), time.getUTCSeconds(), time.getUTCMilliseconds())
}
