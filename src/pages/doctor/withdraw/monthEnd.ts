const noon = 12 * 3600

/**
 * Whether it is too late for a withdrawal to be paid within this month. That is so from noon on the Friday of the
 * month's last week. If that week has no Friday, it is so from the Saturday before it. The phone's own calendar counts.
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
