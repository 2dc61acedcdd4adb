const hourMs = 3_600_000
const dayMs = 24 * hourMs

/**
 * How far the servers' clock is ahead of UTC. It is the clock of the computer that runs them, as it is set when they start.
 */
export const aheadMs = -new Date().getTimezoneOffset() * 60_000

/** A date whose UTC fields hold what the servers' clock shows at this time. */
const onClock = (date: Date) => new Date(date.getTime() + aheadMs)

/** "2024-03-05" */
export const dayText = (date: Date): string => onClock(date).toISOString().slice(0, 10)

/** "2024-03-05 10:00:00": how every server writes a time. */
export function timeText(date: Date): string {
  const text = onClock(date).toISOString()
  return `${text.slice(0, 10)} ${text.slice(11, 19)}`
}

/** Reads a text that `timeText` has written. */
export const readTime = (text: string): Date => new Date(Date.parse(`${text.replace(' ', 'T')}Z`) - aheadMs)

/**
 * Whether a time has come anywhere on earth. Phones send what their own clocks show, and the first are 14 hours ahead of
 * UTC.
 */
export const hasCome = (time: Date, now: Date): boolean => onClock(time).getTime() <= now.getTime() + 14 * hourMs

/** The hour of the day, 0 to 23. */
export const hourOf = (date: Date): number => onClock(date).getUTCHours()

/** 0 Monday to 6 Sunday. */
export const weekdayOf = (date: Date): number => (onClock(date).getUTCDay() + 6) % 7

/** The same day so many days earlier (later when negative), at a time of day. */
export function daysBefore(date: Date, days: number, hour = 0, minute = 0): Date {
  const today = Math.floor(onClock(date).getTime() / dayMs)
  return new Date((today - days) * dayMs - aheadMs + (hour * 60 + minute) * 60_000)
}

/**
 * Times at which people have written on the last days, the latest first. The last three hours are left out, since
 * nobody could have answered yet.
 */
export const timesOfWriting = (now: Date, hours: readonly number[]): Date[] =>
  Array.from({ length: 60 }, (_, days) => hours.map((hour) => daysBefore(now, days, hour, (days * 17) % 60)))
    .flat()
    .filter((time) => now.getTime() - time.getTime() > 3 * hourMs)

/** The first minute of this week or, with 1, of the one before it. */
export const mondayOf = (now: Date, weeksAgo = 0): Date => daysBefore(now, weekdayOf(now) + 7 * weeksAgo)

/** Whole years since a birth date; without one 0. */
export const ageOf = (birthDate: string, now: Date): number =>
  birthDate ? yearsSince(birthDate, now) - Number(dayText(now).slice(5) < birthDate.slice(5, 10)) : 0

/** Years since a diagnosis. Only the calendar years count, as in the patient's profile; without a day 0. */
export const yearsSince = (day: string, now: Date): number =>
  day ? Number(dayText(now).slice(0, 4)) - Number(day.slice(0, 4)) : 0
