export interface DayMenu {
  /** Empty for a day that is none. */
  weekday: string
  html: string
}

const weekdays = ['周一', '周二', '周三', '周四', '周五', '周六', '周日']

export const getSP = (week: number | string): string => weekdays[Number(week) - 1] ?? ''

/** The week's menus as the server writes them. A text that is no list gives none. */
export function getCookBook(text: string): DayMenu[] {
  const days = JSON.parse(text) as { Week: number | string; Content: string | null }[] | null
  return (Array.isArray(days) ? days : []).map(({ Week, Content }) => ({
    weekday: getSP(Week),
    html: (Content ?? '').replace('|', '<br>').replace('|', '<br>'),
  }))
}
