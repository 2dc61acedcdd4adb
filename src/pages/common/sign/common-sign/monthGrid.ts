/** A month of the calendar; `month` is 1 to 12. */
interface Month {
  year: number
  month: number
}

export interface CalendarDay extends Month {
  day: number
}

export const monthOf = (date: string): Month => ({ year: Number(date.slice(0, 4)), month: Number(date.slice(5, 7)) })

/** So many months later, or earlier when negative. Months are counted from their first day, which each of them has. */
export function monthFrom({ year, month }: Month, later: number): Month {
  const months = year * 12 + month - 1 + later
  return { year: Math.floor(months / 12), month: (months % 12) + 1 }
}

/** Six weeks from Monday to Sunday; the month's first day stands in the first of them. */
export function monthGrid({ year, month }: Month): CalendarDay[] {
  const weekday = new Date(Date.UTC(year, month - 1, 1)).getUTCDay() || 7
  return Array.from({ length: 42 }, (_, place) => {
    const date = new Date(Date.UTC(year, month - 1, place + 2 - weekday))
    return { year: date.getUTCFullYear(), month: date.getUTCMonth() + 1, day: date.getUTCDate() }
  })
}
