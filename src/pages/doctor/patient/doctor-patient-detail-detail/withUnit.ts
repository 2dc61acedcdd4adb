/** An amount of a drug as somebody has typed it: what has its unit, as in "0.5g" or "1片", gets no second one. */
export const withUnit = (amount: string, unit: string): string =>
  /[\p{N}一二两三四五六七八九十-]\s*$/u.test(amount) ? `${amount}${unit}` : amount

/** Words and abbreviations by which a text says itself in what time it counts: "每周1次", "隔日1", "3次/天", "必要时", "qw". */
const period = /[每隔日天周月年]|星期|小时|需|必要|[a-z]/i

/** How often a drug is taken: a number alone counts by the day, and nobody may take a weekly injection for a daily one. */
export const timesText = (times: string): string => `${period.test(times) ? '' : '每日'}${withUnit(times, '次')}`
