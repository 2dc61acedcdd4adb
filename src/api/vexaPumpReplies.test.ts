/*
 * Feeds frames written as hexadecimal bytes to the pump readers and compares the formatted
 * records. Each reader drops three leading and two trailing bytes and takes its fields by
 * position, so every sample carries both. Records hold no year, which is why the clock is pinned
 * before each test and released afterwards.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import {
  getYear,
  parseModeData,
  readAlarm,
  readBolus,
  readDayDose,
  readPumpNumber,
  readPumpState,
  readRunningMode,
} from './vexaPumpReplies'

const frame = (text: string) => text.split(' ')
/**
 * Without a zone the text is read as local time, just as `getYear` builds its candidates.
 */
const at = (time: string) => vi.setSystemTime(new Date(time))

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  at('2027-03-05T10:30')
})
afterEach(() => void vi.useRealTimers())

// Two bytes make one number: 00 0C is 12 and 01 02 is 258, joined as text.
it.each([
  ['09 66 A0 00 0C 01 02 00 00', 'AI12258'],
  ['09 66 A0 00 14 00 05 00 00', 'AI205'],
  ['09 66 A0 00 00 00 05 00 00', 'AI05'],
])('reads the number in %s', (bytes, number) => {
  expect(readPumpNumber(frame(bytes))).toBe(number)
})

it('reads state and running mode in the steps of the pump', () => {
  // 01 F4 is 500 tenths, hence 50.0.
  expect(readPumpState(frame('0A 66 A1 50 01 F4 0A A5 40 65'))).toEqual({
    battery: '80',
    dosage: '50.0',
    isBlock: true,
    isInfusion: true,
  })
  expect(readPumpState(frame('0A 66 A1 00 00 01 00 00 00 00'))).toEqual({
    battery: '0',
    dosage: '0.1',
    isBlock: false,
    isInfusion: false,
  })
  // The rates differ in step: 07 is seven tenths, 32 is 50 hundredths.
  expect(readRunningMode(frame('08 66 A2 01 07 32 00 00'))).toEqual({
    mode: 1,
    baseRate: '0.70',
    infusionBaseRate: '0.50',
  })
})

/**
 * The second payload byte numbers the half and decides the order; twelve rates in tenths follow.
 * The halves add up to 136 + 134 = 270 steps.
 */
const morning = frame('13 66 A3 01 01 07 07 07 0E 0E 0E 0D 0D 0D 0C 0B 0B 5A C0')
const evening = frame('13 66 A3 01 02 0C 0C 0B 0B 0C 0C 0C 0C 0A 0A 0A 0A 01 BD')

it.each([[[morning, evening]], [[evening, morning]]])('puts the hourly rates in their order', (frames) => {
  const { total, data } = parseModeData(frames)
  expect(total).toBe('27.0')
  expect(data.map(({ rate }) => rate).join(' ')).toBe(
    '0.7 0.7 0.7 1.4 1.4 1.4 1.3 1.3 1.3 1.2 1.1 1.1 1.2 1.2 1.1 1.1 1.2 1.2 1.2 1.2 1.0 1.0 1.0 1.0',
  )
  expect([data[0], data[23]]).toEqual([
    { time: '00:00', id: 1, rate: '0.7', unit: 'U' },
    { time: '23:00', id: 24, rate: '1.0', unit: 'U' },
  ])
})

// Two frames are not enough: their part numbers must differ.
it('reads no rates from one half of the day', () => {
  expect(() => parseModeData([morning, morning])).toThrow()
})

it('reads the records of all histories', () => {
  // 11 A1 is 4513 hundredths, while month and day are used digit for digit, not converted from
  // hexadecimal.
  expect(readDayDose(frame('0B 66 A8 0E 03 12 31 11 A1 00 00'))).toEqual({
    totalCount: 14,
    number: 3,
    time: '2026-12-31',
    dosage: '45.13',
  })
  expect(readBolus(frame('0F 66 A9 FF FF 03 05 08 01 02 3C 00 05 00 00'))).toEqual({
    totalCount: 255,
    number: 255,
    time: '2027-03-05 08:01',
    mode: '02',
    duration: 60,
    dosage: '0.05',
  })
  expect(readAlarm(frame('0C 66 AB 01 01 03 04 23 59 0A 00 00'))).toEqual({
    totalCount: 1,
    number: 1,
    time: '2027-03-04 23:59',
    state: '0A',
  })
  expect(readBolus(frame('0F 66 A9 01 01 00 00 00 05 01 01 00 64 00 00')).time).toBe('')
  expect(readDayDose(frame('0B 66 A8 0E 03 00 00 11 11 00 00')).time).toBe('')
  // Seven payload bytes satisfy an alarm, but a bolus needs ten.
  expect(() => readBolus(frame('0C 66 A9 01 01 03 04 23 59 0A 00 00'))).toThrow('泵数据接收不完整')
})

// Candidates run backwards from next year, and the first less than a day ahead wins. At 23:55 on
// New Year's Eve, 00:05 is ten minutes ahead, so it gets 2027. A 29 February rolls into March in
// 2030 and 2029, which leaves 2028.
it.each([
  ['of the last evening of a year', '2027-01-01T00:10', ['12', '31', '23', '58'], 2026],
  ['of the first minutes of a year', '2027-01-01T00:10', ['01', '01', '00', '05'], 2027],
  ['of a day without a time', '2027-01-02T08:00', ['12', '31'], 2026],
  ['of today', '2027-03-05T10:30', ['03', '05'], 2027],
  ['by a clock that is some minutes fast', '2027-03-05T10:30', ['03', '05', '10', '42'], 2027],
  ['by a fast clock at New Year', '2026-12-31T23:55', ['01', '01', '00', '05'], 2027],
  ['of a later month', '2027-03-05T10:30', ['04', '01', '08', '00'], 2026],
  ['of a leap day', '2029-02-10T10:30', ['02', '29'], 2028],
] as const)('gives a record %s its year', (_, now, [month, day, hour, minute], year) => {
  at(now)
  expect(getYear(month, day, hour, minute)).toBe(year)
})
