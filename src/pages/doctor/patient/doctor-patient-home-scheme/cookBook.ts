import { rowsOf, textOf } from '@/api/answers'

export interface DayMenu {
  /** Empty if the server names no real weekday. */
  weekday: string
  html: string
}

const weekdays = ['周一', '周二', '周三', '周四', '周五', '周六', '周日']

export const getSP = (week: string): string => weekdays[Number(week) - 1] ?? ''

/**
 * The week's menus as the server writes them. If the text cannot be read, there are none; the rest of the report is
 * shown all the same.
 */
export function getCookBook(text: string): DayMenu[] {
  return daysOf(text).map(({ Week, Content }) => ({
    weekday: getSP(textOf(Week)),
    html: textOf(Content).replace('|', '<br>').replace('|', '<br>'),
  }))
}

function daysOf(text: string) {
  if (!text) return []
  try {
    return rowsOf(JSON.parse(text))
  } catch (error) {
    console.warn('The cookbook cannot be read', error)
    return []
  }
}
