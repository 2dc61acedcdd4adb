import { bcd, commandOf, type Frame, frame, kinds, twoBytes } from './frames'

/** Doses are in hundredths of a unit. */
interface Bolus {
  at: Date
  mode: 1 | 2 | 3
  minutes: number
  dose: number
}
interface DayTotal {
  day: Date
  dose: number
}
interface Alarm {
  at: Date
  code: number
}

export interface Pump {
  bleName: string
  bleAddress: string
  /** The last two parts of the pump's number, which begins with "AI". */
  number: readonly [number, number]
  batteryPercent: number
  /** In tenths of a unit. */
  insulin: number
  isBlocked: boolean
  isInfusing: boolean
  mode: 1 | 2
  /** The 24 hourly rates of both modes, in tenths of a unit. */
  rates: Readonly<Record<1 | 2, readonly number[]>>
  boluses: Bolus[]
  basalTotals: DayTotal[]
  dayTotals: DayTotal[]
  alarms: Alarm[]
}

export const daysWorn = 14

/** A pump that was worn for the last days, the oldest record first. */
export function createPump(now = new Date()): Pump {
  const rates = {
    1: [7, 7, 7, 14, 14, 14, 13, 13, 13, 12, 11, 11, 12, 12, 11, 11, 12, 12, 12, 12, 10, 10, 10, 10],
    2: [6, 6, 6, 10, 12, 12, 11, 11, 11, 10, 10, 10, 10, 10, 9, 9, 10, 10, 10, 10, 9, 8, 8, 8],
  }
  const basalDose = sum(rates[1]) * 10
  const at = (daysAgo: number, hour: number, minute: number) =>
    new Date(now.getFullYear(), now.getMonth(), now.getDate() - daysAgo, hour, minute)

  const days = Array.from({ length: daysWorn + 1 }, (_, index) => daysWorn - index)
  const boluses = days
    .flatMap((daysAgo): Bolus[] => [
      { at: at(daysAgo, 7, 10 + daysAgo), mode: 1, minutes: 1, dose: 600 + (daysAgo % 3) * 50 },
      { at: at(daysAgo, 11, 40 + daysAgo), mode: 1, minutes: 1, dose: 550 + (daysAgo % 4) * 25 },
      {
        at: at(daysAgo, 17, 45 + daysAgo),
        mode: daysAgo % 5 ? 1 : 2,
        minutes: daysAgo % 5 ? 1 : 60,
        dose: 620 - (daysAgo % 2) * 40,
      },
    ])
    .filter((bolus) => bolus.at <= now)
  const fullDays = days.filter((daysAgo) => daysAgo > 0).map((daysAgo) => at(daysAgo, 0, 0))

  return {
    bleName: 'AI12258',
    bleAddress: 'A4:C1:38:5E:12:02',
    number: [12, 258],
    batteryPercent: 80,
    insulin: 1425,
    isBlocked: false,
    isInfusing: true,
    mode: 1,
    rates,
    boluses,
    basalTotals: fullDays.map((day) => ({ day, dose: basalDose })),
    dayTotals: fullDays.map((day) => ({
      day,
      dose:
        basalDose + sum(boluses.filter(({ at }) => at.toDateString() === day.toDateString()).map(({ dose }) => dose)),
    })),
    alarms: [
      { at: at(12, 3, 25), code: 2 },
      { at: at(8, 21, 6), code: 3 },
      { at: at(2, 14, 52), code: 1 },
    ],
  }
}

/** The frames with which a pump answers a request. There are none if it does not know the request. */
export function answerRequest(pump: Pump, request: Frame, now = new Date()): Frame[] {
  const command = commandOf(request)
  const data = (...payload: number[]) => frame(kinds.data, command ?? 0, payload)
  const records = <Row>(rows: readonly Row[], payload: (row: Row) => number[], noRecords: number) => {
    if (!rows.length) return [frame(kinds.status, noRecords)]
    const latest = rows.slice(-255)
    const frames = latest.map((row, index) => data(latest.length, index + 1, ...payload(row)))
    return [...frames, frame(kinds.status, status.finished)]
  }

  switch (command) {
    case 0xa0:
      return [data(...pump.number.flatMap(twoBytes))]
    case 0xa1:
      return [
        data(pump.batteryPercent, ...twoBytes(pump.insulin), pump.isBlocked ? 0x0a : 0, pump.isInfusing ? 0xa5 : 0),
      ]
    case 0xa2: {
      const rate = pump.rates[pump.mode][now.getHours()] ?? 0
      return [data(pump.mode, rate, Math.round((rate * 10 * now.getMinutes()) / 60))]
    }
    case 0xa3:
    case 0xa4: {
      const mode = command === 0xa3 ? 1 : 2
      return [data(mode, 1, ...pump.rates[mode].slice(0, 12)), data(mode, 2, ...pump.rates[mode].slice(12))]
    }
    case 0xa8:
      return records(pump.dayTotals, ({ day, dose }) => [...dayBytes(day), ...twoBytes(dose)], status.noDays)
    case 0xa9:
      return records(
        pump.boluses,
        ({ at, mode, minutes, dose }) => [...dayBytes(at), ...timeBytes(at), mode, minutes, ...twoBytes(dose)],
        status.noTimes,
      )
    case 0xaa:
      return records(pump.basalTotals, ({ day, dose }) => [...dayBytes(day), ...twoBytes(dose)], status.noDays)
    case 0xab:
      return records(pump.alarms, ({ at, code }) => [...dayBytes(at), ...timeBytes(at), code], status.noAlarms)
    default:
      return []
  }
}

/** The commands of status frames. */
export const status = {
  mayTransfer: 0xb2,
  mayNotTransfer: 0xb3,
  noTimes: 0xb4,
  noDays: 0xb5,
  noAlarms: 0xb6,
  finished: 0xb7,
} as const

const dayBytes = (at: Date) => [bcd(at.getMonth() + 1), bcd(at.getDate())]
const timeBytes = (at: Date) => [bcd(at.getHours()), bcd(at.getMinutes())]
const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0)
