const noon = 12 * 3600

/**
 * Whether the month is too far on to pay a withdrawal within it: from Friday noon of its last week on, or, where that week
 * holds no Friday, from the Saturday before it. By the phone's own calendar.
 */
export function isTooLate(now: Date): boolean {
  const lastDay = new Date(now.getFullYear(), now.getMonth() + 1, 0)
  const lastWeekday = lastDay.getDay() || 7
  const monday = lastDay.getDate() - lastWeekday + 1
  const day = now.getDate()
  const friday = monday + 4
  if (friday > lastDay.getDate()) return day >= monday - 2
  const seconds = now.getHours() * 3600 + now.getMinutes() * 60 + now.getSeconds()
  return day > friday || (day === friday && seconds > noon)
}
