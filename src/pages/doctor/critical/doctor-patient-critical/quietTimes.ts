/** Quiet hours begin and end at a full or half hour: "0:00", "8:30" … "24:00". */
const halfHour = 30
const dayMinutes = 24 * 60

const timeOf = (minutes: number): string => `${Math.floor(minutes / 60)}:${String(minutes % 60).padStart(2, '0')}`

function minutesOf(time: string): number {
  const [hours = 0, minutes = 0] = time.split(':').map(Number)
  return 60 * hours + minutes
}

export const halfHourAfter = (time: string): string => timeOf(minutesOf(time) + halfHour)

const timesBetween = (first: number, last: number): string[] =>
  Array.from({ length: (last - first) / halfHour + 1 }, (_, index) => timeOf(first + index * halfHour))

export const startTimes: readonly string[] = timesBetween(0, dayMinutes - halfHour)
/** All times after `start`, up to midnight. */
export const endTimes = (start: string): string[] => timesBetween(minutesOf(start) + halfHour, dayMinutes)

/** Writes "8:00:00" as "08:00", also where a date stands in front, and the servers' zone behind. */
export function clockText(time: string): string {
  const [, hours = '', minutes = ''] = /(?:^|[T ])(\d{1,2}):(\d\d)(?::\d\d(?:\.\d+)?)?(?:\+08:\d\d)?$/.exec(time) ?? []
  return minutes ? `${hours.padStart(2, '0')}:${minutes}` : time
}
