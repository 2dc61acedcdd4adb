import { expect, it } from 'vitest'
import { crc16, type Frame, frame } from './frames'
import { answerRequest, createPump } from './pump'

const bytes = (text: string): Frame => text.split(' ')
const values = (text: string) => bytes(text).map((byte) => parseInt(byte, 16))
const payload = (answer: Frame | undefined) => answer?.slice(3, -2).join(' ')

it('ends every frame in the check that the pump computes', () => {
  expect(crc16([...'123456789'].map((digit) => digit.charCodeAt(0)))).toBe(0x29b1)
  for (const whole of [
    '05 77 A0 03 48',
    '05 77 A1 13 69',
    '05 77 A2 23 0A',
    '05 77 A3 33 2B',
    '05 77 A4 43 CC',
    '05 77 A8 82 40',
    '05 77 A9 92 61',
    '05 77 AA A2 02',
    '05 77 AB B2 23',
    '05 55 B2 51 BF',
    '05 55 B3 41 9E',
    '05 55 B4 31 79',
    '05 55 B5 21 58',
    '05 55 B6 11 3B',
    '05 55 B7 01 1A',
    '13 66 A3 01 01 07 07 07 0E 0E 0E 0D 0D 0D 0C 0B 0B 5A C0',
  ]) {
    const [, kind = 0, command = 0, ...rest] = values(whole)
    expect(frame(kind, command, rest.slice(0, -2))).toEqual(bytes(whole))
  }
})

it('answers each request with the frames of its model', () => {
  const now = new Date(2024, 2, 5, 10, 30)
  const pump = { ...createPump(now), insulin: 500, isBlocked: true }
  const answer = (request: string) => answerRequest(pump, bytes(request), now)

  expect(payload(answer('05 77 A0 03 48')[0])).toBe('00 0C 01 02')
  expect(payload(answer('05 77 A1 13 69')[0])).toBe('50 01 F4 0A A5')
  expect(payload(answer('05 77 A2 23 0A')[0])).toBe('01 0B 37')
  expect(answer('05 77 A3 33 2B').map((part) => part.join(' '))).toEqual([
    '13 66 A3 01 01 07 07 07 0E 0E 0E 0D 0D 0D 0C 0B 0B 5A C0',
    '13 66 A3 01 02 0C 0C 0B 0B 0C 0C 0C 0C 0A 0A 0A 0A 01 BD',
  ])
  expect(answer('05 77 A1 13 68')).toEqual([])
})

it('sends a history as one numbered frame for each record, then the end, or a status frame when there is none', () => {
  const pump = {
    ...createPump(),
    dayTotals: [{ day: new Date(2023, 11, 31), dose: 4512 }],
    boluses: [1, 2].map((minute) => ({
      at: new Date(2024, 2, 5, 8, minute),
      mode: 2 as const,
      minutes: 60,
      dose: 550,
    })),
    alarms: [],
  }
  expect(answerRequest(pump, bytes('05 77 A8 82 40')).map(payload)).toEqual(['01 01 12 31 11 A0', ''])
  expect(answerRequest(pump, bytes('05 77 A9 92 61')).map(payload)).toEqual([
    '02 01 03 05 08 01 02 3C 02 26',
    '02 02 03 05 08 02 02 3C 02 26',
    '',
  ])
  expect(answerRequest(pump, bytes('05 77 AB B2 23'))).toEqual([bytes('05 55 B6 11 3B')])
})

it('has worn nothing yet that lies after now', () => {
  const now = new Date(2024, 2, 5, 10, 0)
  const { boluses, dayTotals, basalTotals } = createPump(now)
  expect(boluses.every(({ at }) => at <= now)).toBe(true)
  expect(dayTotals.map(({ dose }, index) => dose > (basalTotals[index]?.dose ?? Infinity))).not.toContain(false)
})
