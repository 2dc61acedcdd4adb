import { getCurrentDay, getDayBeforeCurrent } from '@/common/dateFormat'

/** A filter by date: the last days up to today, or from one date to another ("yyyy-MM-dd"). */
export interface DayChoice {
  /** How many days up to today; 0: from `start` to `end`; undefined: no condition. */
  days?: number
  start: string
  end: string
}

export const ownDates = 0
export const noDays: DayChoice = { start: '', end: '' }
export const today = (): string => getCurrentDay('yyyy-MM-dd')

/** First and last day; empty without a condition. */
export function rangeOf({ days, start, end }: DayChoice): [first: string, last: string] {
  if (days === undefined) return ['', '']
  return days === ownDates ? [start, end] : [getDayBeforeCurrent(days), today()]
}
