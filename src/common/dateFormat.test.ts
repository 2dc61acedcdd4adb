import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import * as dateFormat from './dateFormat'

const { fnTime, formatDate, getFriendlyDate } = dateFormat

/** Sets the phone's clock to this local time. */
function nowIs(text: string) {
  vi.setSystemTime(new Date(text.replace(' ', 'T')))
}

describe.each(['Asia/Shanghai', 'America/New_York'])('in %s', (zone) => {
  const homeZone = process.env.TZ
  beforeAll(() => {
    process.env.TZ = zone
  })
  afterAll(() => {
    process.env.TZ = homeZone
  })
  beforeEach(() => nowIs('2024-03-05 10:00:00'))

  it.each([
    ['2024-03-05T08:07:09', 'yyyy-MM-dd hh:mm:ss', '2024-03-05 08:07:09'],
    ['2024-03-05T08:07:09', 'yy/M/d h:m', '24/3/5 8:7'],
    ['2024/3/5 18:07', 'YYYY年 M月dd日 hh:mm:ss', '2024年 3月05日 18:07:00'],
    ['2024年3月5日', 'yyyy-MM-dd', '2024-03-05'],
    ['2024年12月5日 8时7分', 'yyyy-MM-dd hh:mm q', '2024-12-05 08:07 4'],
    ['2024-03-05 23:59:59.9999999', 'yyyy-MM-dd hh:mm:ss SSS S', '2024-03-05 23:59:59 99 S'],
    ['2024-03-05 08:07:09', 'hh:mm mm', '08:07 mm'],
    ['2024-03-10 02:30:00', 'MM-dd hh:mm', '03-10 02:30'], // New York's clocks leave this hour out
    ['0001-01-01T00:00:00', 'yyyy-MM-dd', '0001-01-01'],
    ['', 'yyyy-MM hh', '--'],
    ['2024-02-30', 'yy-M', '--'],
    [null as unknown as string, 'hh:mm', '--'], // as some servers leave it out
  ])('writes "%s" in the pattern %s as %s', (text, pattern, written) => {
    expect(formatDate(text, pattern)).toBe(written)
  })

  it.each([
    ['2027-01-03T11:28:00.1234567+08:00', '2027-01-03 11:28:00'],
    ['2027-01-03 00:10:00+0800', '2027-01-03 00:10:00'],
    ['2027-01-02T16:10:00.000Z', '2027-01-03 00:10:00'],
    ['2027-01-02T23:30:00-05:00', '2027-01-03 12:30:00'],
    ['1988-07-01T00:00:00+09:00', '1988-07-01 00:00:00'], // summer time
    ['1900-01-01T00:00:00+08:05', '1900-01-01 00:00:00'],
    ['2027-02-30T11:28:00Z', '--'],
    ['2027-01-03 08:00-10:00', '--'], // a period
  ])("shows %s as the servers' clock does: %s", (text, shown) => {
    expect(formatDate(text, 'yyyy-MM-dd hh:mm:ss')).toBe(shown)
  })

  it('knows how old a time with a zone is', () => {
    vi.setSystemTime(new Date('2024-03-05T10:00:00+08:00'))
    const texts = [
      '2024-03-05T09:50:00',
      '2024-03-05T09:50:00+08:00',
      '2024-03-05T01:50:00Z',
      '2024-03-04T20:50:00-05:00',
    ]
    expect(texts.map(getFriendlyDate)).toEqual(Array(4).fill('10 分钟前'))
    expect(new Set(texts.map(dateFormat.getServerTimeStamp))).toEqual(new Set([Date.now() - 600_000]))
  })

  it.each([
    ['2024-03-06 07:05', '今天 07:05'],
    ['2024-03-05 00:00', '今天 00:00'],
    ['2024-03-04 23:59', '昨天 23:59'],
    ['2024-03-03 23:59', '前天 23:59'],
    ['2024-03-02 23:59', '03-02 23:59'],
    ['soon', '--'],
  ])('labels %s as %s', (text, label) => {
    expect(fnTime(text)).toBe(label)
  })

  it.each([
    ['2024-03-05 10:02:00', '1 秒前'],
    ['2024-03-05 10:00:00', '1 秒前'],
    ['2024-03-05T09:59:01', '59 秒前'],
    ['2024-03-05 09:59:00', '1 分钟前'],
    ['2024-03-04 10:00:01', '23 小时前'],
    ['2024-02-05 10:00:00', '29 天前'],
    ['2024-02-04 10:00:00', '1 月前'],
    ['2023-03-12 09:00:00', '11 月前'],
    ['2023-03-11 09:00:00', '1 年前'],
    ['2024年3月5日', '--'],
  ])('says of %s, when it is 10:00 in China: %s', (text, age) => {
    vi.setSystemTime(new Date('2024-03-05T10:00:00+08:00'))
    expect(getFriendlyDate(text)).toBe(age)
  })

  it('reads texts as the time of the phone', () => {
    const time = new Date(2024, 2, 5, 8, 7, 9).getTime()
    expect(dateFormat.getTimeStamp('2024-03-05T08:07:09.250')).toBe(time + 250)
    expect(dateFormat.dateToTimetamp('2024-03-05 08:07:09.250')).toBe(time / 1000)
    expect(dateFormat.formatTimeStamp(time + 250, 'yyyy-MM-dd hh:mm:ss S')).toBe('2024-03-05 08:07:09 0')
    expect(dateFormat.getTimeStamp('2024-13-05')).toBeNaN()
  })

  it('compares with now, to the millisecond', () => {
    expect(
      ['2024-03-05 09:59:59.999', '2024-03-05 10:00:00', '2024-03-05 10:00:01', '-'].map(dateFormat.compareDate),
    ).toEqual([-1, 0, 1, 0])
  })

  it.each([
    ['2024-03-05 10:00:00', '2024-03-06', true],
    ['2024-03-01', '2024-03-05 10:00:00', true],
    ['2024-03-05 10:00:01', '2024-03-06', false],
    ['2024-03-01', '2024-03-05', false],
    ['2024-03-01', '', true],
  ])('now lies in the window from %s to %s: %s', (start, end, isInside) => {
    expect(dateFormat.nowInDateBetwen(start, end)).toBe(isInside)
  })

  it.each([
    ['2024-01-01', '2024-03-01', 60],
    ['2024-03-01', '2024-04-01', 31],
    ['2024-11-04', '2024-11-02', 2],
    ['1988-01-01', '1988-07-01', 182],
    ['2024-03-01 12:00', '2024-03-03 11:59', 1],
  ])('counts the days between %s and %s: %i', (a, b, days) => {
    expect([dateFormat.DateDiff(a, b), dateFormat.DateDiff(b, a)]).toEqual([days, days])
  })

  it.each([
    ['2024-03-10 09:00', '2024-03-04', '2024-03-10'],
    ['2024-03-11 00:30', '2024-03-11', '2024-03-17'],
    ['2025-01-01 23:30', '2024-12-30', '2025-01-05'],
  ])('on %s the week is %s to %s', (now, monday, sunday) => {
    nowIs(now)
    expect(dateFormat.getThisWeekStartAndEnd()).toEqual({
      startWeekDay: `${monday} 00:00:00`,
      endWeekDay: `${sunday} 23:59:59`,
    })
  })

  it.each([
    ['2024-03-05 00:10', 1, '2024-03-05'],
    ['2024-03-03 00:10', 7, '2024-02-26'],
    ['2023-03-03 23:50', 7, '2023-02-25'],
    ['2024-11-04 23:50', 3, '2024-11-02'],
    ['2024-01-05 12:00', 30, '2023-12-07'],
  ])('on %s the last %i days begin with %s', (now, days, first) => {
    nowIs(now)
    expect(dateFormat.getDayBeforeCurrent(days)).toBe(first)
    nowIs('2020-06-01 12:00')
    expect(dateFormat.getDayBeforeDay(now, days)).toBe(first)
  })

  it('names weekdays', () => {
    expect(['2024-03-03', '2024-03-09 23:59'].map((text) => dateFormat.getWeekday(text))).toEqual(['周日', '周六'])
    expect(dateFormat.getWeekday('2024-03-04', ['日', '一', '二', '三', '四', '五', '六'])).toBe('一')
  })

  it('knows today', () => {
    expect(['2024-03-05 23:59', '2024-02-05', '2023-03-05', ''].map(dateFormat.isToday)).toEqual([
      true,
      false,
      false,
      false,
    ])
  })

  it.each([
    ['2023-12-31', 1],
    ['1958年6月1日', 66],
    ['', 0],
    [undefined, 0],
    [58, 0],
    ['58-', NaN],
  ])('counts calendar years since %s: %d', (date, years) => {
    nowIs('2024-01-01 00:00')
    expect(dateFormat.getCountYear(date)).toBe(years)
  })

  it.each([
    ['1994-09-05', 29],
    ['2005-03-05', 19],
    ['2005-03-06', 18],
    ['2004-02-29', 20],
    ['2024-03-05', 0],
    ['', NaN],
  ])('born on %s: %d years old', (birthDate, age) => {
    expect(dateFormat.calculateAge(birthDate)).toBe(age)
  })

  it("knows the servers' clock", () => {
    vi.setSystemTime(new Date('2024-03-04T18:30:00Z'))
    expect(dateFormat.getCurrentServerDay('yyyy-MM-dd hh:mm:ss')).toBe('2024-03-05 02:30:00')
  })

  it('finds yesterday after a day of 23 or 25 hours', () => {
    nowIs('2024-03-11 08:00')
    expect(['2024-03-10 00:00', '2024-03-09 23:30'].map(fnTime)).toEqual(['昨天 00:00', '前天 23:30'])
    nowIs('2024-11-04 08:00')
    expect(['2024-11-03 00:30', '2024-11-02 00:30', '2024-11-01 23:30'].map(fnTime)).toEqual([
      '昨天 00:30',
      '前天 00:30',
      '11-01 23:30',
    ])
  })
})
