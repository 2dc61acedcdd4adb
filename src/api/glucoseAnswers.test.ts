/*
 * Feeds incomplete or oddly typed answers to the readers of readings, reports, statistics and
 * averages. A gap may cost only the value or row it is in, and numbers and flags sent as texts
 * must come out as numbers and booleans.
 */
import { expect, it } from 'vitest'
import { readAverages, readReadingLists, readReadings, readReport, readStatistics } from './glucoseAnswers'

it('a reading that lacks something stays a reading, and takes no other with it', () => {
  const whole = {
    xtbh: 1,
    xtsz: 5.6,
    xtsjm: '2024-03-05 07:00:00',
    xgsjd: '早餐前',
    xtgd: 'NORMAL',
    isCrisis: true,
    dataSource: 66,
    belong: '本人',
  }
  const blanks = { xtsjm: '', xgsjd: '', xtgd: '', isCrisis: false, dataSource: 0, belong: '' }
  // The null and the "x" are no rows and drop out, while the second reading stays with blanks for
  // what it lacks.
  const rows = [whole, null, { xtbh: 2, xtsz: 2.9, xtsjm: null }, 'x']
  const readings = [whole, { xtbh: 2, xtsz: 2.9, ...blanks }]
  expect(readReadings(rows)).toEqual(readings)
  expect(readReadingLists([null, rows])).toEqual([[], readings])
  expect(readReadings(null)).toEqual([])
  expect(() => readReadings({ code: 500 })).toThrow() // a failure, which must not look like an empty list
})

it('a reading is the same one, and no crisis, where a server writes its numbers and flags as texts', () => {
  const readings = readReadings([{ xtbh: '7', dataSource: '66', isCrisis: 'False' }, { isCrisis: 'True' }])
  expect(readings).toMatchObject([{ xtbh: 7, dataSource: 66, isCrisis: false }, { isCrisis: true }])
})

// A period that is null or absent becomes an empty list, so code that loops over the columns needs
// no check.
it('a day of the report keeps its readings though a period is missing', () => {
  const cell = { xtbh: 1, name: '5.6', type: '正常' }
  const [day] = readReport([{ cdate: '2024-03-05', lc: null, zcq: [cell, null, { xtbh: 2, name: 7.1 }] }])
  expect(day).toMatchObject({ cdate: '2024-03-05', lc: [], zcq: [cell, { xtbh: 2, name: '7.1', type: '' }], sc: [] })
})

// Both "0" and "" count as 0 in `readCell`, so the mark supplies the word; "LOW" is no number and
// stays as it is.
it.each([
  ['LOW', '低', 'LOW'],
  ['0', '低', 'LOW'],
  ['', '高', 'HIGH'],
])('a reading beyond the meter’s range, sent as "%s" and %s, says %s in the report, too', (name, type, word) => {
  const [day] = readReport([{ sc: [{ name, type }] }])
  expect(day?.sc[0]?.name).toBe(word)
})

it('a statistics table that is missing costs itself, a figure that is missing is not 0', () => {
  const { Table1, Table2, Table4 } = readStatistics({
    Table1: [{ 正常血糖次数: '6', 正常血糖比例: 60.5 }],
    Table2: null,
  })
  // `toEqual` ignores undefined properties, so the absent counts needn't be listed. The rate of
  // 60.5 survives because it is dropped only when all three counts are 0.
  expect(Table1).toEqual([{ 正常血糖次数: 6, 正常血糖比例: 60.5, 低血糖比例: undefined }])
  expect([Table2, Table4]).toEqual([[], []])
  expect(readAverages([{ Title: '早餐前', avgXtsz: '7.10', HL: null }])).toEqual([
    { Title: '早餐前', avgXtsz: 7.1, HL: '' },
  ])
})
