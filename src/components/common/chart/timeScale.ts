import { formatDate, formatPeriod } from '@/common/dateFormat'

export type TimeRange = readonly [from: number, to: number]

export const hourMs = 3_600_000
export const dayMs = 24 * hourMs

interface Step {
  lengthMs: number
  /** The mark that comes `count` marks after the last one before `after`. */
  mark(after: Date, count: number): Date
  label(mark: Date): string
}

const hours = (step: number): Step => ({
  lengthMs: step * hourMs,
  mark: (after, count) =>
    new Date(
      after.getFullYear(),
      after.getMonth(),
      after.getDate(),
      (Math.floor(after.getHours() / step) + count) * step,
    ),
  label: (mark) => formatDate(mark, mark.getHours() ? 'hh:mm' : 'MM-dd'),
})

/** Days are counted from a fixed Monday. So the marks stay on their days while the chart is moved. */
const days = (step: number): Step => ({
  lengthMs: step * dayMs,
  mark: (after, count) => {
    const monday = Date.UTC(1970, 0, 5)
    const day = Math.round((Date.UTC(after.getFullYear(), after.getMonth(), after.getDate()) - monday) / dayMs)
    return new Date(1970, 0, 5 + (Math.floor(day / step) + count) * step)
  },
  label: (mark) => formatDate(mark, 'MM-dd'),
})

const months = (step: number): Step => ({
  lengthMs: step * 31 * dayMs,
  mark: (after, count) => new Date(after.getFullYear(), (Math.floor(after.getMonth() / step) + count) * step, 1),
  label: (mark) => formatDate(mark, mark.getMonth() ? 'M月' : 'yyyy年'),
})

const steps = [...[1, 2, 3, 6, 12].map(hours), ...[1, 2, 3, 4, 7, 14].map(days), ...[1, 2, 3, 6].map(months)]

/** Round times within a range, at most `count` of them, each with a label that fits its distance to the next. */
export function timeTicks([from, to]: TimeRange, count: number): { at: number; label: string }[] {
  const least = (to - from) / Math.max(1, count)
  const step = steps.find(({ lengthMs }) => lengthMs >= least) ?? months(12 * Math.ceil(least / (365 * dayMs)))
  const ticks = []
  for (let index = 0; ; index += 1) {
    const mark = step.mark(new Date(from), index)
    if (mark.getTime() > to) return ticks
    if (mark.getTime() >= from) ticks.push({ at: mark.getTime(), label: step.label(mark) })
  }
}

/** The days of a range with their year, which the axis leaves out. */
export function rangeText([from, to]: TimeRange): string {
  return formatPeriod(new Date(from), new Date(Math.max(from, to - 1))) // midnight ends the day before
}

export function timeText(at: number): string {
  return formatDate(new Date(at), 'yyyy-MM-dd hh:mm')
}
