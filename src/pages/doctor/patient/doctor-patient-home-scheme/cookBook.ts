import { rowsOf, textOf } from '@/api/answers'

export interface DayMenu {
  /** Empty for a day that is none. */
  weekday: string
  html: string
}

const weekdays = ['周一', '周二', '周三', '周四', '周五', '周六', '周日']

export const getSP = (week: string): string => weekdays[Number(week) - 1] ?? ''

/** The week's menus as the server writes them. A text that is no list gives none: the report counts without them. */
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
