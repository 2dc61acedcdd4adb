const two = (part: number) => String(part).padStart(2, '0')

/** "2024-03-05", local time. */
export function dayText(date: Date): string {
  return `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`
}

/** "2024-03-05 10:00:00", local time: how every server writes a time. */
export function timeText(date: Date): string {
  return `${dayText(date)} ${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`
}

/** The same day so many days earlier (later when negative), at a time of day. */
export function daysBefore(date: Date, days: number, hour = 0, minute = 0): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() - days, hour, minute)
}

/** The first minute of this week or, with 1, of the one before it. */
export const mondayOf = (now: Date, weeksAgo = 0): Date => daysBefore(now, ((now.getDay() + 6) % 7) + 7 * weeksAgo)

/** Whole years since a birth date; without one 0. */
export const ageOf = (birthDate: string, now: Date): number =>
  birthDate ? yearsSince(birthDate, now) - Number(dayText(now).slice(5) < birthDate.slice(5, 10)) : 0

/** The course of an illness, counted by the calendar year as the patient's own profile does it; without a day 0. */
export const yearsSince = (day: string, now: Date): number => (day ? now.getFullYear() - Number(day.slice(0, 4)) : 0)
