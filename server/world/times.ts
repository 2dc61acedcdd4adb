const dayMs = 86_400_000
const chinaAheadMs = 8 * 3_600_000

/** What the clocks of China show at a time, as if they stood in UTC: the servers go by them wherever they run. */
const inChina = (date: Date) => new Date(date.getTime() + chinaAheadMs)

/** "2024-03-05" */
export const dayText = (date: Date): string => inChina(date).toISOString().slice(0, 10)

/** "2024-03-05 10:00:00": how every server writes a time. */
export function timeText(date: Date): string {
  const text = inChina(date).toISOString()
  return `${text.slice(0, 10)} ${text.slice(11, 19)}`
}

/** The time that such a text tells. */
export const readTime = (text: string): Date => new Date(`${text.replace(' ', 'T')}+08:00`)

/** Of the day, 0 to 23. */
export const hourOf = (date: Date): number => inChina(date).getUTCHours()

/** 0 Monday to 6 Sunday. */
export const weekdayOf = (date: Date): number => (inChina(date).getUTCDay() + 6) % 7

/** The same day so many days earlier (later when negative), at a time of day. */
export function daysBefore(date: Date, days: number, hour = 0, minute = 0): Date {
  const today = Math.floor((date.getTime() + chinaAheadMs) / dayMs)
  return new Date((today - days) * dayMs - chinaAheadMs + (hour * 60 + minute) * 60_000)
}

/** The first minute of this week or, with 1, of the one before it. */
export const mondayOf = (now: Date, weeksAgo = 0): Date => daysBefore(now, weekdayOf(now) + 7 * weeksAgo)

/** Whole years since a birth date; without one 0. */
export const ageOf = (birthDate: string, now: Date): number =>
  birthDate ? yearsSince(birthDate, now) - Number(dayText(now).slice(5) < birthDate.slice(5, 10)) : 0

/** The course of an illness, counted by the calendar year as the patient's own profile does it; without a day 0. */
export const yearsSince = (day: string, now: Date): number =>
  day ? Number(dayText(now).slice(0, 4)) - Number(day.slice(0, 4)) : 0
